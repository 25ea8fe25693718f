// What a trip pays that its traveller may not expect, and why it can't be saved: for who is just entering it.
#pragma once

#include "business/trips/abrechnung.h"

// The result is the trip's own.
QStringList GetHinweise(const cReise &trip, const Reisekostenabrechnung &result, const Reisesaetze &rates,
                        ErrorList &errors);

// Those that "OK" asks about, as something would be paid twice: by another trip within this one or around it,
// by one that pays the meals of the same day, or by that of a colleague which this one was copied from. Of a
// draft only the last: when it is edited again, nobody knows that it was a copy.
QString GetDoppelteZahlung(const cReise &trip, ErrorList &errors);
