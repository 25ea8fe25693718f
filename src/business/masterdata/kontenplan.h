// Standard charts of accounts.
#pragma once

#include "business/masterdata/konto.h"
#include "core/treelist.h"

namespace mLookupAndFormat {

// Gives the system's own accounts their numbers in a standard chart: 0 SKR 03, 2 none, else SKR 04. All
// others lose theirs.
void KontoGetNewKtoPlan(std::vector<cKonto> &accounts, int chart);

// Below the node, the first in the order of reading; null when there is none.
cTreeList *KtoTypGetObject(RowId id, const cTreeList *tree);
// The texts of a node and those above it, the top one left out: "Belegarten/Kfz/".
QString KtoTypGetValuePath(const cTreeList *node);

} // namespace mLookupAndFormat
