#include "business/trips/tagesregeln.h"

#include "business/trips/triprules.h"
#include "business/trips/uebernachtungskosten.h"
#include "business/vehicles/fahrer.h"

void setKuerzungsart(Tagesregeln &rules, const cReise &trip, const cTagespauschale &day)
{
    rules.kuerzungsart = !day.verpflegung.isEmpty();
    rules.kuerzung = true;
    rules.sachbezug = trip.fahrerStatus == cFahrer::Angestellter;
    if (day.verpflegung.isEmpty())
        rules.immerKuerzung = true;
}

Tagesregeln dayRules(Country country, const cReise &trip, size_t index)
{
    const bool hasNight = index + 1 < trip.tagespauschalen.size();
    Tagesregeln rules{.laender = trip.art == cReise::Ausland,
                      .uePauschale = hasNight && !zahltNurHotelbelege(trip, country)};
    if (const TripRules *land = TripRules::of(country))
        land->tagesregeln(rules, trip, trip.tagespauschalen[index]);
    return rules;
}

void followDayRules(Country country, cReise &trip, size_t index)
{
    cTagespauschale &day = trip.tagespauschalen[index];
    const Tagesregeln rules = dayRules(country, trip, index);
    if (!rules.mahlzeiten)
        day.verpflegung.clear();
    else if (!rules.fruehstueck)
        day.verpflegung.remove(u'F');
    day.kuerzungPauschal = rules.immerKuerzung.value_or(day.kuerzungPauschal);
}

void changeDays(Country country, cReise &trip, const std::vector<int> &days,
                const std::function<void(cTagespauschale &)> &enter, ErrorList &errors)
{
    const auto enterAll = [&] {
        for (const int day : days)
            enter(trip.tagespauschalen[day]);
    };
    if (!trip.countAfter(errors, enterAll)) // a withheld night may make a day longer or shorter
        return;
    for (const int day : days)
        followDayRules(country, trip, day);
}

void setVerpflegungsland(Country country, cTagespauschale &day, const QString &land)
{
    day.vLand = day.ueLand = land;
    if (rulesOf(country).hoursFromBorder && sameText(land, rulesOf(country).name))
        day.grenzeHin = day.grenzeZurueck = {};
}
