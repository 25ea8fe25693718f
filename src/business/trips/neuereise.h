// What a new trip starts with: the firm's defaults, the traveller's own rates and address, and the days that
// follow from earlier trips.
#pragma once

#include "business/trips/reise.h"

// The parameter of the editor with a trip that was made from journeys, a std::shared_ptr<cReise>.
const QString reiseKey = u"Reise"_s;

void setVorgaben(cReise &trip);

// He brings his status and his own flat rates.
void setReisender(cReise &trip, const std::shared_ptr<const cFahrer> &traveller);

// The vehicle of another trip, with its kilometres and passengers.
void setFahrzeugdaten(cReise &trip, const cReise &from);

// A trip that only collects receipts leads nowhere and has neither vehicle nor meals.
void setNurBelege(cReise &trip);
