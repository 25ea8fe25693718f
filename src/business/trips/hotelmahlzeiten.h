// The meals that a hotel provided. They are entered with its bill and kept in the trip's days, where they
// reduce the allowances.
#pragma once

#include "business/trips/abrechnung.h"

// The places of the days on which the hotel may provide this meal: breakfast ("F") on the morning after each
// night, lunch and dinner ("M", "A") on the day before it.
std::vector<int> GetHoteltage(const cReise &trip, const cBeleg &bill, QChar meal);

// Meals are taken off the bill already, by its deduction or by a receipt of their own: they must not reduce
// the allowances as well.
bool istVerpflegungAbgezogen(const cReise &trip, const cBeleg &bill, const Reisesaetze &rates);
bool istDoppeltGekuerzt(const cReise &trip, const Reisekostenabrechnung &result, const Reisesaetze &rates);

// "F", "M" or "A", in all of these days or in none. Nothing when they differ.
std::optional<bool> hatMahlzeit(const cReise &trip, const std::vector<int> &days, QChar meal);
QString mahlzeitenMit(const QString &meals, QChar meal, bool provided); // in their order
