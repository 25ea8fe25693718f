// Moves what a firm has entered by a year, as for an example that shall stay up to date.
#pragma once

#include "database/context.h"

namespace cBLFunctions {

// All of it, with its trips computed anew, or nothing; says how it went.
void UpdateJahreszahlen(const iQueryContext &context, bool forward);

} // namespace cBLFunctions
