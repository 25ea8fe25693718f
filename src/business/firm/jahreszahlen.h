// Moves what a firm has entered by a year, as for an example that shall stay up to date.
#pragma once

#include "core/errors.h"
#include "database/context.h"

#include <functional>

namespace cBLFunctions {

// All of it or nothing, and says how it went. What follows from the new dates is computed by the last
// argument, in the same transaction.
void UpdateJahreszahlen(const iQueryContext &context, bool forward,
                        const std::function<bool(ErrorList &)> &computeTrips);

// One table of it.
bool UpdateJahreszahlenTable(Database &database, RowId firma, bool forward, bool withTime, ErrorList &errors,
                             const QString &table, const QStringList &columns);

} // namespace cBLFunctions
