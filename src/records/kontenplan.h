// Standard charts of accounts.
#pragma once

#include "records/konto.h"

namespace mLookupAndFormat {

QString FormatKontenplanName(int id, const QString &name); // some charts have a fixed name

// Gives the system's own accounts their numbers in a standard chart: 0 SKR 03, 2 none, else SKR 04. All
// others lose theirs.
void KontoGetNewKtoPlan(std::vector<cKonto> &accounts, int chart);

} // namespace mLookupAndFormat
