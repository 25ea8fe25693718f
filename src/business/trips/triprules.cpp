#include "business/trips/triprules.h"

const TripRules *TripRules::of(Country country)
{
    const TripRules *const rules[] = {nullptr, &tripRulesDeutschland, &tripRulesOesterreich,
                                      &tripRulesSchweiz};
    return rules[int(country)];
}
