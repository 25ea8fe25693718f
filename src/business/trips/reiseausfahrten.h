// A trip at home that is made from journeys of the logbook, with their kilometres and receipts. It starts and
// leads where the first one did.
#pragma once

#include "business/trips/reise.h"

class cFahrt;

struct ReiseAusFahrten {
    std::shared_ptr<cReise> reise; // not yet saved; none when something can't be read
    bool vergeben = false;         // some belong to another trip, which keeps their kilometres and receipts
};

// The journeys in any order. Removed ones and earlier versions don't count.
ReiseAusFahrten erstelleReise(const iQueryContext &context, std::vector<std::shared_ptr<cFahrt>> journeys,
                              ErrorList &errors);
