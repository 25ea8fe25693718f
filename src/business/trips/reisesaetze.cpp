#include "business/trips/reisesaetze.h"

#include "business/firm/currentfirm.h"
#include "business/firm/firma.h"
#include "business/firm/vorgaben.h"
#include "business/firm/waehrung.h"
#include "business/trips/triprules.h"

Reisesaetze::Reisesaetze(const iQueryContext &context, ErrorList &errors)
    : pauschalen(ofFirm<Pauschalen>(context, errors)),
      steuersaetze(ofFirm<Steuersaetze>(context, errors)),
      konten(ofFirm<Konten>(context, errors)),
      fahrzeuge(ofFirm<Referenced<cFahrzeug>>(context, errors))
{
    const iCurrentFirm current(context);
    const auto firm = current.GetObject(errors);
    if (!firm)
        return;
    const Rules countries = rules(context);
    land = firm->faLand;
    brummiRegel = current.GetVorgaben()->reisekostenAllg.brummiRegel;
    regeln = TripRules::of(countries.land);
    belegarten = countries.belegarten;
    waehrung = firm->waehrung;
    if (const auto currency = current.GetStandardWaehrung()) {
        kurs = currency->kurs == 0 ? 1 : currency->kurs;
        faktor = currency->faktor;
    }
}

int Reisesaetze::gewicht(RowId fahrzeug) const
{
    const auto vehicle = fahrzeuge->find(fahrzeug);
    return vehicle ? int(vehicle->gesamtgewicht) : 0;
}

QString Reisesaetze::steuersatzVon(const QString &konto) const
{
    return regeln && regeln->besteuertJede ? konten->GetValueSteuersatz(konto) : u"-"_s;
}

void reportFehlendeSaetze(const Dictionary &missing, ErrorList &errors)
{
    for (const Dictionary::Entry &rate : missing)
        fail(errors, rate.value.toString());
    if (missing.size() > 1)
        fail(errors, u"Einige Pauschalsätze sind nicht vorhanden!"_s);
}
