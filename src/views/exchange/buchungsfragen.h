// What users are asked when accounting gets bookings, as a text file or at once.
#pragma once

#include "core/errors.h"
#include "database/context.h"

class iPageWindow;

// Whether they are sent although one of them has no account. Who would rather enter it gets to the accounts.
bool sendsWithoutKonto(iPageWindow *window);

// Whether the trips are then marked as exported: the firm's defaults say at once, after a question or never.
bool marksTrips(const iQueryContext &context, ErrorList &errors);
