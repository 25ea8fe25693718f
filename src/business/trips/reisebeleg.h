// Receipts that are saved on their own, not in the editor of their trip: the trip is computed and saved with
// them, or neither is.
#pragma once

#include "business/receipts/beleg.h"

bool SaveBeleg(cBeleg &receipt, ErrorList &errors);

// A receipt of the firm becomes one of the journey in this row, unless somebody has printed or removed that
// meanwhile.
bool AttachToFahrt(cBeleg &receipt, RowId fahrt, ErrorList &errors);

// A receipt of the firm becomes one of the trip with this number: its type goes by the traveller, and a
// hotel's nights last until the end of the trip.
bool AttachToReise(const std::shared_ptr<cBeleg> &receipt, RowId reise_id, ErrorList &errors);
