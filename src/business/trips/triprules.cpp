#include "business/trips/triprules.h"

const TripRules *TripRules::of(Country country)
{
    return country == Country::Switzerland ? &tripRulesSchweiz : nullptr;
}
