#include "business/trips/berechnung.h"

#include "business/vehicles/fahrzeug.h"
#include "core/numbers.h"

// A company car earns nothing; a company bicycle does, by the rate for company cars.
static Kilometerwahl drivenBy(const cReise &trip)
{
    const bool ofFirm = trip.fahrzeugStatus == cFahrzeug::Dienst;
    if (ofFirm && trip.fahrzeugart != cReise::Fahrrad)
        return {};
    const auto vehicle = trip.fahrzeug.find(trip.CreateQuery());
    return {.fahrzeugart = ofFirm ? int(cReise::Firmenwagen) : trip.fahrzeugart,
            .gewicht = vehicle ? int(vehicle->gesamtgewicht) : 0};
}

static QString nameOf(const Kilometerwahl &driven, Country country)
{
    const QString name = cReise::FahrzeugArtGetString(driven.fahrzeugart, country);
    const bool byWeight = driven.fahrzeugart == cReise::Personenwagen ||
                          (driven.fahrzeugart == cReise::Motorrad && driven.gewicht != 0);
    if (!byWeight || driven.gewicht >= 2000)
        return name;
    return name + (driven.gewicht < 1000 ? u" bis 1000 kg"_s : u" bis 2000 kg"_s);
}

void GetBerichtFahrzeug(Berechnung &b)
{
    const cReise &trip = b.trip;
    if (const Kilometerwahl driven = drivenBy(trip); driven.fahrzeugart != cReise::KeinFahrzeug) {
        const cPauschale *flat = b.rates.pauschalen->GetPauschaleKilometer(driven);
        const auto rate = satzVon(flat, trip.datumvon.date());
        if (!rate) {
            const QString name = nameOf(driven, b.rules.land);
            b.fehlt(u"KM_"_s + name, u"Der Pauschalsatz für Kilometergeld (%1)"_s.arg(name));
        }
        const int business = trip.kmreiseges - trip.kmPrivat - trip.kmArbeit;
        b.result.fahrzeugBericht.push_back({.kmDienstlich = business,
                                            .kmPrivat = trip.kmPrivat,
                                            .kmArbeit = trip.kmArbeit,
                                            .pauschale = rate.value_or(0),
                                            .kmGeld = roundHalfUp(rate.value_or(0) * business)});
    }
    if (b.rules.uebersteuerungen && trip.kilometergeld.gilt()) {
        b.result.fahrzeugBericht.push_back(
            {.uebersteuerung = trip.kilometergeld.satz, .bemerkung = u"Übersteuerung pauschal"_s});
    }
}
