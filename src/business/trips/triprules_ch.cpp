#include "business/trips/berechnung.h"
#include "business/trips/leistungen.h"

// A rate that was entered for the trip is paid besides the country's; then it is all that can be reduced.
static void verpflegungSchweiz(Berechnung &b, const cTagespauschale &day)
{
    const cReise &trip = b.trip;
    const cPauschale *flat = b.rates.pauschalen->GetPauschaleVerpflegung(-1, trip.art, day.vLand);
    double allowance = 0;
    if (!day.vPauschale) {
        const auto rate = satzVon(flat, day.datum);
        if (!rate)
            b.fehlt(u"VP"_s, u"Verpflegung"_s, day.vLand);
        allowance = rate.value_or(0);
        if (allowance > 0)
            b.zahlt(cReisekosten::Verpflegung, day.datum, day.vLand, u"Verpflegung pauschal"_s, allowance);
    }
    if (trip.verpflegung.gilt()) {
        allowance = trip.verpflegung.satz;
        b.zahlt(cReisekosten::Verpflegung, day.datum, day.vLand, u"Übersteuerung Verpflegung"_s, allowance);
    }
    kuerzeVerpflegung(b, day, flat, allowance);
}

namespace {

using R = TripRules;
using S = Reisesummen;
using B = cBuchungsliste;

constexpr R::Konten meals{u"Verpflegungskosten Arbeitnehmer/in", u"Verpflegungskosten Unternehmer/in"};
constexpr R::Konten same(R::Text account)
{
    return {account, account};
}

constexpr auto swissAllowances = leistungenMit(
    {.uebernachtung = {u"Übernachtungsaufwand Arbeitnehmer/in", u"Übernachtungsaufwand Unternehmer/in"},
     .verpflegung = meals,
     .kilometer = {u"km Reisekosten Arbeitnehmer/in", u"km Reisekosten Unternehmer/in"}},
    std::to_array<R::Leistung>({
        {u"OEVP_UN", u"Öffentlicher Verkehr", u"ÖV-Verkehr pauschal", B::Fahrtkosten,
         same(u"ÖV-Verkehr Unternehmer/in"), [](const S &s) { return s.oevUnternehmer; }},
        {u"OEVP_AN", u"Öffentlicher Verkehr", u"ÖV-Verkehr pauschal", B::Fahrtkosten,
         same(u"ÖV-Verkehr Arbeitnehmer/in"), [](const S &s) { return s.oevArbeitnehmer; }},
        {u"EBP_BIS20", u"Kleinausgaben Eigenbelege", u"Kleinausgaben Eigenbeleg bis max CHF 20 pauschal",
         B::Fahrtkosten, same(u"Kleinausgaben Eigenbeleg bis max CHF 20"),
         [](const S &s) { return s.eigenbelege[0]; }},
        {u"EBP_BIS50", u"Kleinausgaben Eigenbelege", u"Kleinausgaben Eigenbeleg bis max CHF 50 pauschal",
         B::Fahrtkosten, same(u"Kleinausgaben Eigenbeleg bis max CHF 50"),
         [](const S &s) { return s.eigenbelege[1]; }},
        {u"EBP_ALL", u"Kleinausgaben Eigenbelege", u"Kleinausgaben Eigenbeleg pauschal", B::Fahrtkosten,
         same(u"Kleinausgaben Eigenbeleg"), [](const S &s) { return s.eigenbelege[2]; }},
        {u"EBP_REP", u"Kleinausgaben Eigenbelege", u"Repräsentationsspesen pauschal", B::Fahrtkosten,
         same(u"Repräsentationsspesen"), [](const S &s) { return s.eigenbelege[3]; }},
        {u"EBP_SONST", u"Kleinausgaben Eigenbelege", u"Sonstige Spesen pauschal", B::Fahrtkosten,
         same(u"Sonstige Spesen"), [](const S &s) { return s.eigenbelege[4]; }},
    }));

} // namespace

const TripRules tripRulesSchweiz{
    .land = Country::Switzerland,
    .hotelVerpflegung = {u"Verpflegung Hotel"},
    .hotelNurUnterwegs = true,
    .uebersteuerungen = true,
    .nachGewicht = true,
    .abwesenheit = [](const cReise &, qsizetype, const Reisesaetze &) { return -1; },
    .verpflegung = verpflegungSchweiz,
    .leistungen = swissAllowances,
    .hotelCode = u"UPE",
    .hotelBuchung = u"Übernachtung effektiv",
    .kuerzungen = {meals},
};
