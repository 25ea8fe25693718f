// Marks the kind of a row in a list: a letter in a frame of the kind's colour.
#pragma once

#include "core/types.h"

#include <QIcon>

QIcon badge(const QString &letter, const QColor &colour); // none for an empty letter
