// What was paid with which payment type, by the firm or privately.
#pragma once

#include "business/masterdata/saldenbaum.h"

namespace cZahlungsartKosten {

// All receipts of the chosen payment types; see saldenbaum.h.
std::unique_ptr<Saldenbaum> GetListAuswertung(const iQueryContext &context, ErrorList &errors,
                                              const Auswertungsfilter &filter);

} // namespace cZahlungsartKosten
