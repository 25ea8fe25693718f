// The countries whose rules the system knows: 1 Germany, 2 Austria, 3 Switzerland; 0 is all of them or
// another.
#pragma once

#include "core/types.h"

namespace mLookupAndFormat {

constexpr int LookupLandCount = 4;
QString LookupLandName(int number);
int LookupLandKZ(QStringView name);    // or code
QString FormatLandForList(int number); // the code

} // namespace mLookupAndFormat
