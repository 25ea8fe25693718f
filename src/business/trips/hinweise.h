// What a trip pays that its traveller may not expect, and why it can't be saved: for who is just entering it.
#pragma once

#include "business/trips/abrechnung.h"

// The result is the trip's own.
QStringList GetHinweise(const cReise &trip, const Reisekostenabrechnung &result, const Reisesaetze &rates,
                        ErrorList &errors);
