// Tells that accounting has got the bookings of trips, or that it hasn't: of all of them, or of none. Drafts
// and trips without bookings stay as they are, and the user learns of them.
//
// Trips that leave the export are booked anew. The question then names those whose payout changes by that.
#pragma once

#include "core/session.h"
#include "database/context.h"

// False when the user doesn't agree, and after a failure.
bool markTripsAsExported(const iQueryContext &context, const QList<RowId> &trips, bool exported,
                         const Question &question);
