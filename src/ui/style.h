// One look for all windows, the toolkit's own texts in German, and the icons.
#pragma once

#include "core/types.h"

#include <QIcon>

class QApplication;

bool systemIsDark(); // as the desktop's own colours say; ask before useStyle()
void useStyle(QApplication &application, bool dark = systemIsDark());

// Of texts and lines, which can be read on every background of the scheme.
QColor warningColour(); // for what was removed, is missing or is wrong
QColor successColour();
QColor faintColour(); // for what doesn't count

// By the name in the icon theme, else one of our own drawings in resources/icons.
QIcon icon(const QString &name);
QIcon colouredIcon(const QString &name, const QColor &colour);     // where users want more colours
QPixmap colouredPixmap(const QPixmap &icon, const QColor &colour); // its grey parts
