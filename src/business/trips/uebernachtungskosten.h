// What a trip's nights are worth by each way of paying for them.
#pragma once

#include "business/trips/abrechnung.h"

struct Uebernachtungskosten {
    double pauschal = 0, einzeln = 0, kombiniert = 0;
};
Uebernachtungskosten GetUebernachtungskosten(const cReise &trip, const Reisesaetze &rates);

// An entrepreneur's nights are paid by their receipts.
bool zahltNurHotelbelege(const cReise &trip, Country country);
