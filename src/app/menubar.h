// The menus of all document windows, from one table. Commands of the program are the same actions in every
// window, those of a page are its window's own, found by name.
#pragma once

#include "ui/windowdokument.h"

#include <QMenuBar>

QMenuBar *createMenuBar(cWindowDokument &window);

// As it is possible now. A menu does it when it opens; call it before a shortcut is looked up.
void enableCommands();
