#include "business/journeys/neuefahrt.h"

#include "business/firm/currentfirm.h"
#include "business/firm/vorgaben.h"
#include "business/journeys/fahrtvorlage.h"
#include "business/journeys/vonbis.h"
#include "business/vehicles/fahrer.h"
#include "business/vehicles/fahrzeug.h"
#include "core/datetime.h"

static void setFirst(cFahrt &journey, const cFahrzeug &vehicle)
{
    journey.datumvon = journey.datumbis =
        mDateTime::moment(iCurrentFirm(journey.CreateQuery()).GetDateFirstYearBegin());
    journey.kmstandabfahrt = vehicle.anfangkmstand;
}

static void setVorlage(cFahrt &journey, const cFahrtVorlage &source)
{
    journey.strecke = source.strecke;
    journey.grundderfahrt = source.grund;
    journey.kostenstelle = source.kostenstelle;
    if (source.art)
        journey.art = source.art;
    if (source.kmgefahren > 0)
        journey.kmstandankunft = journey.kmstandabfahrt + source.kmgefahren;
}

static void setZeitraum(cFahrt &journey, cVorgabenAllgemein::StartDatum start, const cFahrt &last)
{
    if (start == cVorgabenAllgemein::Morgen) {
        const auto [from, to] = amNaechstenTag({last.datumvon, last.datumbis});
        journey.datumvon = from;
        journey.datumbis = to;
    } else if (start == cVorgabenAllgemein::AnkunftDerLetzten) {
        journey.datumvon = journey.datumbis = last.datumbis;
    }
}

void setVorgaben(cFahrt &journey, const cFahrzeug &vehicle, bool nachEingabe)
{
    const iQueryContext context = journey.CreateQuery();
    ErrorList errors; // what can't be read is no default
    journey.fahrzeug = vehicle.fahrzeug_id;
    journey.kennzeichen = vehicle.kennzeichen;
    journey.art = cFahrt::Dienstlich;
    journey.datumvon = journey.datumbis = jetzt();
    const auto last = cFahrt::GetLetzteFahrt(context, errors, vehicle.fahrzeug_id);
    if (!last)
        return setFirst(journey, vehicle);

    journey.kmstandabfahrt = last->kmstandankunft;
    const auto stored = iCurrentFirm(context).GetVorgaben();
    const cVorgabenAllgemein &defaults = stored->fahrtenbuchAllg;
    const auto source = defaults.vorlageText.isEmpty()
                            ? nullptr
                            : byKey<cFahrtVorlage>(context, errors, defaults.vorlageText);
    const bool hasDriver = source && source->fahrer.isSet();
    const Reference<cFahrer, QString> driver = hasDriver ? source->fahrer : defaults.fahrerPersNr;
    setFahrer(journey, driver.find(context));
    if (source)
        setVorlage(journey, *source);
    else if (const auto found = driver.find(context); found && defaults.startAdresse)
        journey.strecke.start = adresseOf(*found);
    const bool goesOn = nachEingabe && defaults.startDatum == cVorgabenAllgemein::Heute;
    setZeitraum(journey, goesOn ? cVorgabenAllgemein::AnkunftDerLetzten : defaults.startDatum, *last);
    if (defaults.startpunktSetzen)
        journey.strecke.start = last->strecke.ziel;
}

void setFahrer(cFahrt &journey, const std::shared_ptr<const cFahrer> &driver)
{
    journey.fahrer = driver;
    if (driver)
        journey.fahrerName = driver->GetFahrerName(cFahrer::NameVorname);
}

void setKopie(cFahrt &journey)
{
    ErrorList errors; // without the last journey it stays as it is, and the save says what is wrong
    const auto last = cFahrt::GetLetzteFahrt(journey.CreateQuery(), errors, journey.fahrzeug.key());
    journey.kennzeichen.clear(); // the vehicle may have another one by now
    if (!last)
        return;
    const int kilometres = journey.GetKmGefahren();
    journey.kmstandabfahrt = last->kmstandankunft;
    journey.kmstandankunft = journey.kmstandabfahrt + kilometres;
}
