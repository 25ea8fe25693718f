// Which countries a row of a table is for: CH | DE.
#pragma once

#include "rules/rules.h"

enum In { DE = 1, AT = 2, CH = 4 };

constexpr bool hasRule(int countries, Country country)
{
    return country != Country::None && (countries & 1 << (int(country) - 1)) != 0;
}
