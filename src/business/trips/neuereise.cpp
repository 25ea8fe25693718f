#include "business/trips/neuereise.h"

#include "business/firm/currentfirm.h"
#include "business/firm/vorgaben.h"
#include "business/journeys/vonbis.h"
#include "business/trips/reisevorlage.h"
#include "business/vehicles/fahrer.h"

static void setZeitraum(cReise &trip, const cVorgabenAllgemein &defaults)
{
    trip.datumvon = trip.datumbis = jetzt();
    const iQueryContext context = trip.CreateQuery();
    if (defaults.startDatum == cVorgabenAllgemein::Morgen) {
        const QDateTime end = cReise::GetLastDatumBis(context);
        if (!end.isValid())
            return;
        const auto [from, to] = amNaechstenTag({cReise::GetLastDatumVon(context), end});
        trip.datumvon = from;
        trip.datumbis = to;
    } else if (defaults.startDatum == cVorgabenAllgemein::AnkunftDerLetzten) {
        const QDateTime end = trip.fahrer.isSet()
                                  ? cReise::GetLastDateForTraveller(context, trip.fahrer.key())
                                  : cReise::GetLastDatumBis(context);
        if (end.isValid())
            trip.datumvon = trip.datumbis = end;
    }
}

void setVorgaben(cReise &trip)
{
    const iQueryContext context = trip.CreateQuery();
    const cVorgabenAllgemein defaults = iCurrentFirm(context).GetVorgaben()->reisekostenAllg;
    ErrorList errors; // what can't be read is no default
    trip.art = cReise::Inland;
    trip.modusUEKosten = defaults.standardBerechnung;
    const auto vorlage = defaults.vorlageText.isEmpty()
                             ? nullptr
                             : byKey<cReiseVorlage>(context, errors, defaults.vorlageText);
    const bool hasTraveller = vorlage && vorlage->fahrer.isSet();
    const Reference<cFahrer, QString> traveller = hasTraveller ? vorlage->fahrer : defaults.fahrerPersNr;
    if (const auto found = traveller.find(context))
        setReisender(trip, found);
    if (vorlage) {
        trip.strecke = vorlage->strecke;
        trip.grundderreise = vorlage->grund;
        trip.kostenstelle = vorlage->kostenstelle;
        if (vorlage->art)
            trip.art = vorlage->art;
        if (trip.art == cReise::Ausland)
            trip.ziellandID = vorlage->ziellandID;
    } else if (const auto found = trip.fahrer.find(context); found && defaults.startAdresse) {
        trip.strecke.start = adresseOf(*found);
    }
    setZeitraum(trip, defaults);
}

void setReisender(cReise &trip, const std::shared_ptr<const cFahrer> &traveller)
{
    trip.fahrer = traveller;
    if (!traveller)
        return;
    trip.fahrerName = traveller->GetFahrerName(cFahrer::NameVorname);
    trip.fahrerStatus = traveller->status;
    trip.uebernachtung.satz = traveller->pauschaleUebernachtung;
    trip.verpflegung.satz = traveller->pauschaleVerpflegung;
    trip.kilometergeld.satz = traveller->pauschaleKilometergeld;
}

void setFahrzeugdaten(cReise &trip, const cReise &from)
{
    trip.mitfahrer = from.mitfahrer;
    trip.fahrzeug = from.fahrzeug;
    trip.fahrzeugart = from.fahrzeugart;
    trip.kmPrivat = from.kmPrivat;
    trip.kmArbeit = from.kmArbeit;
    trip.kmreiseabfahrt = from.kmreiseabfahrt;
    trip.kmreiseankunft = from.kmreiseankunft;
    trip.kmreiseges = from.kmreiseges;
}

void setNurBelege(cReise &trip)
{
    trip.strecke = {};
    setFahrzeugdaten(trip, cReise(trip.CreateQuery()));
    for (cTagespauschale &day : trip.tagespauschalen) {
        day.vPauschale = day.uePauschale = true;
        day.verpflegung.clear();
    }
}
