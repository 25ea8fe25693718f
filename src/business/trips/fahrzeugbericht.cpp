#include "business/trips/berechnung.h"

#include "core/numbers.h"

// A company car earns nothing; a company bicycle does, in Switzerland by the rate for company cars.
static std::optional<Kilometerwahl> drivenBy(const Berechnung &b)
{
    const cReise &trip = b.trip;
    const bool ofFirm = trip.fahrzeugStatus == cFahrzeug::Dienst;
    const bool isBicycle = trip.fahrzeugart == cReise::Fahrrad;
    if (ofFirm && !isBicycle)
        return {};
    if (!b.rules.nachGewicht)
        return isBicycle || trip.fahrzeug.isSet() ? std::optional(Kilometerwahl{trip.fahrzeugart})
                                                  : std::nullopt;
    if (trip.fahrzeugart == cReise::KeinFahrzeug)
        return {};
    return Kilometerwahl{.fahrzeugart = ofFirm ? int(cReise::Firmenwagen) : trip.fahrzeugart,
                         .gewicht = b.rates.gewicht(trip.fahrzeug.key())};
}

static QString nameOf(const Kilometerwahl &driven, const TripRules &rules)
{
    const QString name = cReise::FahrzeugArtGetString(driven.fahrzeugart, rules.land);
    const bool byWeight = driven.fahrzeugart == cReise::Personenwagen ||
                          (driven.fahrzeugart == cReise::Motorrad && driven.gewicht != 0);
    if (!rules.nachGewicht || !byWeight)
        return name;
    return name + (driven.gewicht < 1000 ? u" bis 1000 kg"_s : u" bis 2000 kg"_s); // as the rates are called
}

// That of the trip's first day holds for all of it.
static double rateOf(Berechnung &b, const Kilometerwahl &driven)
{
    const auto rate = satzVon(b.rates.pauschalen->GetPauschaleKilometer(driven), b.trip.datumvon.date());
    if (!rate) {
        const QString name = nameOf(driven, b.rules);
        b.fehlt((driven.mitfahrer ? u"KMF_"_s : u"KM_"_s) + name,
                u"Der Pauschalsatz für Kilometergeld %1(%2)"_s.arg(
                    driven.mitfahrer ? u"Mitfahrer "_s : QString(), name));
    }
    return rate.value_or(0);
}

// On business only. Who rides along on a moped or a bicycle earns nothing.
static void addPassengers(Berechnung &b, Kilometerwahl driven, int business)
{
    const cReise &trip = b.trip;
    if (!rulesOf(b.rules.land).passengers || trip.mitfahrer.isEmpty() ||
        driven.fahrzeugart == cReise::Moped || driven.fahrzeugart == cReise::Fahrrad)
        return;
    driven.mitfahrer = true;
    const double rate = rateOf(b, driven);
    for (const cMitfahrer &passenger : trip.mitfahrer) {
        const int km = std::min(mString::iCDbl(passenger.km), std::max(0, business));
        const bool hasShare = trip.art == cReise::Ausland && passenger.inland != u"-";
        b.result.fahrzeugBericht.push_back(
            {.kmMitfahrer = km,
             .mitfahrerName = passenger.name,
             .pauschale = rate,
             .kmGeld = roundHalfUp(rate * km),
             .bemerkung = hasShare ? u"Inlandanteil: %1 km"_s.arg(passenger.inland) : QString()});
    }
}

void GetBerichtFahrzeug(Berechnung &b)
{
    const cReise &trip = b.trip;
    if (const auto driven = drivenBy(b)) {
        const double rate = rateOf(b, *driven);
        const int business = trip.kmreiseges - trip.kmPrivat - trip.kmArbeit;
        b.result.fahrzeugBericht.push_back({.kmDienstlich = business,
                                            .kmPrivat = trip.kmPrivat,
                                            .kmArbeit = trip.kmArbeit,
                                            .pauschale = rate,
                                            .kmGeld = roundHalfUp(rate * business)});
        addPassengers(b, *driven, business);
    }
    if (b.rules.uebersteuerungen && trip.kilometergeld.gilt()) {
        b.result.fahrzeugBericht.push_back(
            {.uebersteuerung = trip.kilometergeld.satz, .bemerkung = u"Übersteuerung pauschal"_s});
    }
}
