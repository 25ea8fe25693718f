#include "business/trips/triprules.h"

const TripRules *TripRules::of(Country country)
{
    const TripRules *const rules[] = {nullptr, &tripRulesDeutschland, &tripRulesOesterreich,
                                      &tripRulesSchweiz};
    return rules[int(country)];
}

bool bliebDort(const cReise &trip, const cReise &next)
{
    const QString &there = trip.strecke.ziel.ort;
    return !there.isEmpty() && sameText(there, next.strecke.start.ort) &&
           !sameText(there, trip.strecke.start.ort) && trip.datumbis <= next.datumvon;
}
