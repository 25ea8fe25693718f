#include "rules/reisefahrzeuge.h"

static constexpr Reisefahrzeug swissVehicles[] = {
    {u"kein Fahrzeug"},
    {u"Personenwagen", 1, 0, true},
    {u"Motorrad/Motorroller", 1, 0, true},
    {u"Moped/Mofa", 3},
    {u"Velo", 4},
    {u"Geschäftswagen", 5},
    {u"Taxi", 6},
};
static constexpr Reisefahrzeug austrianVehicles[] = {
    {u"kein Fahrzeug"}, {u"Kraftwagen", 1, 6}, {u"Motorrad/Motorroller", 2, 6},
    {u"Moped/Mofa", 3}, {u"Fahrrad", 4},
};
static constexpr Reisefahrzeug germanVehicles[] = {
    {u"kein Fahrzeug"}, {u"Kraftwagen", 1, 5}, {u"Motorrad/Motorroller", 2, 6},
    {u"Moped/Mofa", 3}, {u"Fahrrad", 4},
};

std::span<const Reisefahrzeug> reisefahrzeuge(Country country)
{
    if (country == Country::Switzerland)
        return swissVehicles;
    if (country == Country::Austria)
        return austrianVehicles;
    return germanVehicles;
}
