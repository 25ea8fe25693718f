#include "business/trips/triprules.h"

const TripRules *TripRules::of(Country country)
{
    switch (country) {
    case Country::Germany:
        return &tripRulesDeutschland;
    case Country::Austria:
        return &tripRulesOesterreich;
    case Country::Switzerland:
        return &tripRulesSchweiz;
    default:
        return nullptr;
    }
}
