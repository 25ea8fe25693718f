// A piece of a text that has one style throughout.
#pragma once

#include "core/types.h"

#include <QColor>

struct cStyleRunSource {
    QString text;
    QString font; // empty: that of the run before
    int size = 0; // in points; 0 or less: the usual one
    bool bold = false;
    bool italic = false;
    bool underline = false;
    QColor textColor;  // invalid: the usual one
    int Alignment = 0; // of its paragraph: 2 centred, 3 at the right, else at the left

    bool operator==(const cStyleRunSource &) const = default;
};
