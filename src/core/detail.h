// One thing to know about a record, for lists and prints of its details.
#pragma once

#include "core/types.h"

#include <vector>

struct Detail {
    QString caption; // u"Telefon:"_s
    QString value;   // empty: it is left out
};
using Details = std::vector<Detail>;
