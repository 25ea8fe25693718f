// Tells that accounting has got the bookings of trips, or that it hasn't: of all of them, or of none. Drafts
// and trips without bookings stay as they are, and the user learns of them.
#pragma once

#include "database/context.h"

bool markTripsAsExported(const iQueryContext &context, const std::vector<RowId> &trips, bool exported);
