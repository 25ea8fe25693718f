// The meals that a hotel provided. They are entered with its bill and kept in the trip's days, where they
// reduce the allowances.
#pragma once

#include "business/trips/abrechnung.h"

std::vector<int> GetHotelnaechte(const cReise &trip, const cBeleg &bill); // the places of their days

// Meals are taken off the bill already, by its deduction or by a receipt of their own: they must not reduce
// the allowances as well.
bool istVerpflegungAbgezogen(const cReise &trip, const cBeleg &bill, const Reisesaetze &rates);
bool istDoppeltGekuerzt(const cReise &trip, const Reisekostenabrechnung &result, const Reisesaetze &rates);

// "F", "M" or "A", in all of these days or in none. Nothing when they differ.
std::optional<bool> hatMahlzeit(const cReise &trip, const std::vector<int> &days, QChar meal);
QString mahlzeitenMit(const QString &meals, QChar meal, bool provided); // in their order
