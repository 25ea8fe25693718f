// What the selected trips cost and pay, for the info palette. Stored trips are summed by their bookings;
// drafts are computed, as theirs may be old.
#pragma once

#include "content/listpage.h"
#include "rules/rules.h"

// Nothing for a country without rules for trips.
std::unique_ptr<SelectionSum> newReiseSumme(const iQueryContext &context);
