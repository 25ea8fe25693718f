// What the vehicles of a firm cost: the receipts of their journeys.
#pragma once

#include "business/masterdata/saldenbaum.h"

namespace cKfzKosten {

// By vehicles and receipt types, as far as these are costs of vehicles. The period is that of the receipts.
// "fahrzeugID" among the values for journeys is the row of the only vehicle that is wanted.
std::unique_ptr<Saldenbaum> GetListAuswertung(const iQueryContext &context, ErrorList &errors,
                                              const Auswertungsfilter &filter);

} // namespace cKfzKosten
