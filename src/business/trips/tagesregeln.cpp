#include "business/trips/tagesregeln.h"

#include "business/vehicles/fahrer.h"

static bool isInland(Country country, const cTagespauschale &day)
{
    return sameText(day.vLand, rulesOf(country).name);
}

// Since 2014 provided meals reduce the allowance of a day in Germany. Where there is none, they are benefits
// in kind, which only employees have.
static void setRegelnDeutschland(Tagesregeln &rules, const cTagespauschale &day, bool isEmployee)
{
    rules.abwesenheit = !day.vPauschale;
    if (day.datum.isValid() && day.datum.year() < 2014)
        return;
    const bool hasAllowance = !day.vPauschale && day.abwesenheit > 1;
    rules.fruehstueck = rules.mahlzeiten = hasAllowance || isEmployee;
    rules.kuerzung = hasAllowance;
    rules.sachbezug = !hasAllowance && isEmployee;
    rules.immerKuerzung = !rules.sachbezug;
}

QDateTime GetGrenzuebertritt(const cReise &trip, QDateTime cTagespauschale::*border)
{
    const auto day = std::ranges::find_if(trip.tagespauschalen, [&](const cTagespauschale &candidate) {
        return !isInland(Country::Austria, candidate) && (candidate.*border).isValid();
    });
    return day == trip.tagespauschalen.end() ? QDateTime() : (*day).*border;
}

// The border is crossed once on the way out and once on the way back.
static void setRegelnOesterreich(Tagesregeln &rules, const cReise &trip, const cTagespauschale &day)
{
    const bool atHome = isInland(Country::Austria, day);
    rules.fruehstueck = !(atHome && day.verpflegung.contains(u'M') && day.verpflegung.contains(u'A'));
    const auto crosses = [&](QDateTime cTagespauschale::*border) {
        return trip.art == cReise::Ausland && !atHome &&
               ((day.*border).isValid() || !GetGrenzuebertritt(trip, border).isValid());
    };
    rules.grenzeHin = crosses(&cTagespauschale::grenzeHin);
    rules.grenzeZurueck = crosses(&cTagespauschale::grenzeZurueck);
}

Tagesregeln dayRules(Country country, const cReise &trip, size_t index)
{
    const cTagespauschale &day = trip.tagespauschalen[index];
    const bool isEmployee = trip.fahrerStatus == cFahrer::Angestellter;
    Tagesregeln rules{.laender = trip.art == cReise::Ausland,
                      .uePauschale = index + 1 < trip.tagespauschalen.size()};
    if (country == Country::Austria)
        setRegelnOesterreich(rules, trip, day);
    if (country != Country::Switzerland && country != Country::Germany)
        return rules;
    rules.uePauschale = rules.uePauschale && isEmployee;
    rules.kuerzungsart = !day.verpflegung.isEmpty();
    rules.kuerzung = true;
    rules.sachbezug = isEmployee;
    if (!rules.kuerzungsart)
        rules.immerKuerzung = true;
    if (country == Country::Germany)
        setRegelnDeutschland(rules, day, isEmployee);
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
    const QList<int> absences = trip.GetAbwesenheiten(errors);
    for (const int day : days)
        enter(trip.tagespauschalen[day]);
    trip.SetAbwesenheit(errors, absences); // a withheld night may make a day longer or shorter
    for (const int day : days)
        followDayRules(country, trip, day);
}

void setVerpflegungsland(Country country, cTagespauschale &day, const QString &land)
{
    day.vLand = day.ueLand = land;
    if (country == Country::Austria && isInland(country, day))
        day.grenzeHin = day.grenzeZurueck = {};
}
