// The travel report: a document for each trip, with a table for each of its parts.
#include "business/firm/bankverbindung.h"
#include "business/firm/currentfirm.h"
#include "business/trips/reisekilometer.h"
#include "business/trips/reisetexte.h"
#include "business/vehicles/fahrer.h"
#include "business/vehicles/fahrzeug.h"
#include "core/amounts.h"
#include "core/numbers.h"
#include "views/receipts/belegdruck.h"
#include "views/trips/reisedruck.h"

static const FormFields<cAbrechnungsliste> abrechnungsfelder{
    {u"AR_Zeilenart"_s, [](const cAbrechnungsliste &row) { return int(row.zeilenArt); }},
    {u"AR_Text"_s, &cAbrechnungsliste::bezeichnung},
    {u"AR_Notiz"_s, &cAbrechnungsliste::notiz},
    {u"AR_ZusatzText"_s, &cAbrechnungsliste::zusatz},
    betragsfeld<cAbrechnungsliste>(u"AR_Bruttobetrag"_s, &cAbrechnungsliste::summeSW),
    {u"AR_Steuersatz"_s, &cAbrechnungsliste::steuerSatz},
    betragsfeld<cAbrechnungsliste>(u"AR_Steuerbetrag"_s, &cAbrechnungsliste::steuerBetrag),
    betragsfeld<cAbrechnungsliste>(u"AR_Nettobetrag"_s, &cAbrechnungsliste::nettoBetrag),
    betragsfeld<cAbrechnungsliste>(u"AR_BetragFW"_s, &cAbrechnungsliste::summeFW),
    {u"AR_Waehrung"_s, &cAbrechnungsliste::waehrung},
    {u"AR_Kurs"_s, &cAbrechnungsliste::kurs}};

bool SetAbrechnung(cFormData &data, const std::vector<cAbrechnungsliste> &rows)
{
    return data.SetTableData(u"Abrechnung"_s, abrechnungsfelder, rows);
}

namespace {

using Kosten = Druckzeile<cReisekosten>;
const FormFields<Kosten> kostenfelder{{u"RK_RowID"_s, &Kosten::nummer},
                                      {u"RK_Datum"_s, &Kosten::datum},
                                      {u"RK_Land"_s, &Kosten::land},
                                      {u"RK_Kostenart"_s, &Kosten::kostenart},
                                      {u"RK_Anzahl"_s, &Kosten::anzahl},
                                      betragsfeld<Kosten>(u"RK_Kuerzung"_s, &Kosten::kuerzung),
                                      betragsfeld<Kosten>(u"RK_Pauschale"_s, &Kosten::pauschale),
                                      betragsfeld<Kosten>(u"RK_Erstattung"_s, &Kosten::erstattung),
                                      {u"RK_NeueZeile"_s, &Kosten::neuerTag}};

using Fahrzeugzeile = Druckzeile<cFahrzeugbericht>;
const FormFields<Fahrzeugzeile> fahrzeugfelder{
    {u"FB_RowID"_s, &Fahrzeugzeile::nummer},
    {u"FB_KmDienst"_s, &Fahrzeugzeile::kmDienstlich},
    {u"FB_KmPrivat"_s, &Fahrzeugzeile::kmPrivat},
    {u"FB_KmMitfahrer"_s, &Fahrzeugzeile::kmMitfahrer},
    {u"FB_Mitfahrer"_s, &Fahrzeugzeile::mitfahrerName},
    betragsfeld<Fahrzeugzeile>(u"FB_Pauschale"_s, &Fahrzeugzeile::pauschale),
    betragsfeld<Fahrzeugzeile>(u"FB_KmGeld"_s, &Fahrzeugzeile::kmGeld),
    betragsfeld<Fahrzeugzeile>(u"FB_Uebersteuerung"_s, &Fahrzeugzeile::uebersteuerung)};

using Sachbezug = Druckzeile<cSachkosten>;
const FormFields<Sachbezug> sachbezugsfelder{{u"SK_RowID"_s, &Sachbezug::nummer},
                                             {u"SK_Datum"_s, &Sachbezug::datum},
                                             {u"SK_Name"_s, &Sachbezug::name},
                                             betragsfeld<Sachbezug>(u"SK_Betrag"_s, &Sachbezug::betrag),
                                             {u"SK_NewField"_s, &Sachbezug::neuerTag}};

const FormFields<cBelegliste> belegfelder = mitBelegfeldern<cBelegliste>(
    {{u"BL_RowID"_s, [](const cBelegliste &row) { return row.beleg->GetRowID(); }},
     {u"BL_BelegNr"_s, [](const cBelegliste &row) { return row.beleg->belegNr; }},
     {u"BL_Art"_s, &cBelegliste::belegArtText},
     betragsfeld<cBelegliste>(u"BL_SummeSW"_s, &cBelegliste::summeSW),
     betragsfeld<cBelegliste>(u"BL_Steuerbetrag"_s, &cBelegliste::steuerBetrag),
     betragsfeld<cBelegliste>(u"BL_Nettobetrag"_s, &cBelegliste::nettoBetrag),
     betragsfeld<cBelegliste>(u"BL_SummeFW"_s, [](const cBelegliste &row) { return row.beleg->summeFW; }),
     {u"BL_Steuersatz"_s, [](const cBelegliste &row) { return row.beleg->steuersatz; }}},
    u"BL_"_s, [](const cBelegliste &row) { return row.beleg.get(); });

QString reisezeit(const cReise &trip, const QDateTime &moment)
{
    return trip.art == cReise::NurBelege ? mDateTime::MidDate(moment.date()) : MomentText(moment);
}

void setReise(cFormData &data, const cReise &trip)
{
    const bool hasEnd = trip.art != cReise::NurBelege || trip.datumbis != trip.datumvon;
    const QString kind = cReise::ArtGetString(trip.art);
    const FormFields<cReise> fields{
        {u"Reise_Art"_s, &cReise::art},
        {u"Reise_Entwurf"_s, &cReise::entwurf},
        {u"Reise_Nummer"_s, &cReise::reiseNr},
        {u"Reise_Vorlagetext"_s, &cReise::vorlagetext},
        {u"Reise_Kostenstelle"_s, &cReise::kostenstelle},
        {u"Reise_Notiz"_s, &cReise::notizen},
        {u"Abrechnung_Reisezweck"_s, &cReise::grundderreise},
    };
    data.SetDocumentData(fields, trip);
    data.SetDocumentValue(u"Reise_Titel"_s,
                          trip.vorlagetext.isEmpty() ? kind : kind + u": "_s + trip.vorlagetext);
    data.SetDocumentValue(u"Reise_DatumVon"_s, reisezeit(trip, trip.datumvon));
    data.SetDocumentValue(u"Reise_DatumBis"_s, hasEnd ? reisezeit(trip, trip.datumbis) : QString());
}

void setFahrer(cFormData &data, const cReise &trip, const cFahrer &traveller, Country country)
{
    const FormFields<cFahrer> fields{
        {u"Fahrer_Name"_s, [](const cFahrer &driver) { return driver.GetFahrerName(); }},
        {u"Fahrer_PersNr"_s, &cFahrer::personalNr},
        {u"Fahrer_Status"_s,
         [&](const cFahrer &driver) {
             return cFahrer::StatusGetString(trip.fahrerStatus, driver.geschlecht, country);
         }},
        {u"Fahrer_Strasse"_s,
         [](const cFahrer &driver) { return (driver.strasse + u' ' + driver.strassenNr).trimmed(); }},
        {u"Fahrer_Plz"_s, &cFahrer::plz},
        {u"Fahrer_Ort"_s, &cFahrer::ort},
        {u"Fahrer_BankKonto"_s, &cFahrer::bankKonto},
        {u"Fahrer_BankBlz"_s, &cFahrer::bankBlz},
        {u"Fahrer_BankIban"_s, [](const cFahrer &driver) { return groupedIban(driver.bankIban); }},
        {u"Fahrer_BankBic"_s, [](const cFahrer &driver) { return groupedBic(driver.bankBic); }},
        {u"Fahrer_BankName"_s, &cFahrer::bankName},
        {u"Fahrer_Bank_Inhaber"_s, &cFahrer::bankInhaber},
        {u"MAIL_RECIPIENT"_s, &cFahrer::email},
        {u"MAIL_CLASSIFICATION"_s, &cFahrer::personalNr}}; // each gets a mail with his own
    data.SetDocumentData(fields, traveller);
}

std::vector<cAbrechnungsliste> abrechnungMitBuchung(const GedruckteReise &trip)
{
    std::vector<cAbrechnungsliste> rows = trip.abrechnung.abrechnungsliste;
    if (!rows.empty() && trip.gebucht() != trip.abrechnung.auszahlung)
        rows.back().bezeichnung +=
            u" (gebucht sind %1)"_s.arg(formatNumber(trip.gebucht() / 100, u"#,##0.00"_s));
    return rows;
}

void setAbrechnung(cFormData &data, const GedruckteReise &trip)
{
    const std::vector<cAbrechnungsliste> rows = abrechnungMitBuchung(trip);
    const auto sum = std::ranges::find(rows, cAbrechnungsliste::Summe, &cAbrechnungsliste::zeilenArt);
    data.SetDocumentValue(u"Mit_Abrechnung"_s, SetAbrechnung(data, rows));
    data.SetDocumentValue(u"Abrechnung_Reisekosten"_s, sum == rows.end() ? 0 : sum->summeSW / 100);
    const auto address = [&](const QString &name, const cAdresse &place) {
        data.SetDocumentValue(u"Abrechnung_%1strasse"_s.arg(name), place.strasse);
        data.SetDocumentValue(u"Abrechnung_%1plz"_s.arg(name), place.plz);
        data.SetDocumentValue(u"Abrechnung_%1ort"_s.arg(name), place.ort);
    };
    const Strecke &route = trip.reise.strecke;
    address(u"Start"_s, route.start);
    address(u"Ziel"_s, route.ziel);
    data.SetDocumentValue(u"Abrechnung_Zwischenziele"_s, GetZwischenzieleText(route.zwischenziel));
    data.SetDocumentValue(u"Abrechnung_GrenzeHin"_s, GetGrenzeText(trip.reise, &cTagespauschale::grenzeHin));
    data.SetDocumentValue(u"Abrechnung_GrenzeZurueck"_s,
                          GetGrenzeText(trip.reise, &cTagespauschale::grenzeZurueck));
    data.SetDocumentValue(u"Abrechnung_LohnsteuerAnteil"_s, trip.lohnsteuerAnteil() / 100);
}

void setFahrzeug(cFormData &data, const GedruckteReise &printed, Country country)
{
    const cReise &trip = printed.reise;
    data.SetDocumentValue(u"Mit_Fahrzeug"_s,
                          data.SetTableData(u"Fahrzeugbericht"_s, fahrzeugfelder,
                                            druckzeilen(printed.abrechnung.fahrzeugBericht)));
    const auto vehicle = trip.fahrzeug.find(trip.CreateQuery());
    const QString kind = cReise::FahrzeugArtGetString(trip.fahrzeugart, country);
    const bool hasType = vehicle && !vehicle->typ.isEmpty();
    data.SetDocumentValue(u"Fahrzeug_Kennzeichen"_s, vehicle ? vehicle->kennzeichen : u"-"_s);
    data.SetDocumentValue(u"Fahrzeug_Typ"_s, hasType ? u"%1 (%2)"_s.arg(vehicle->typ, kind) : kind);

    const bool hasReadings = trip.kmreiseabfahrt != 0 || trip.kmreiseankunft != 0;
    const auto reading = [&](int km) {
        return hasReadings ? mLookupAndFormat::FormatBetragGanzzahl(km, mLookupAndFormat::ZeichenVorn)
                           : u"-"_s;
    };
    data.SetDocumentValue(u"Fahrzeug_KmAbfahrt"_s, reading(trip.kmreiseabfahrt));
    data.SetDocumentValue(u"Fahrzeug_KmAnkunft"_s, reading(trip.kmreiseankunft));

    const Kilometer km = GetKilometer(trip);
    const Kilometer shares = mLookupAndFormat::KilometerGetAnteil(trip.kmreiseges, km);
    data.SetDocumentValue(u"Fahrzeug_KmGesamt"_s, trip.kmreiseges);
    data.SetDocumentValue(u"Fahrzeug_KmDienstlich"_s, km.dienstlich);
    data.SetDocumentValue(u"Fahrzeug_KmPrivat"_s, km.privat);
    data.SetDocumentValue(u"Fahrzeug_KmArbeit"_s, km.arbeit);
    data.SetDocumentValue(u"Fahrzeug_ProzentDienst"_s, shares.dienstlich / 100);
    data.SetDocumentValue(u"Fahrzeug_ProzentPrivat"_s, shares.privat / 100);
    data.SetDocumentValue(u"Fahrzeug_ProzentArbeit"_s, shares.arbeit / 100);
}

// Into a document that knows the firm.
cFormData reisebericht(cFormData data, const GedruckteReise &printed, const Druckauftrag &job)
{
    const cReise &trip = printed.reise;
    const Reisekostenabrechnung &result = printed.abrechnung;
    const Country country = rules(job.context).land;
    const auto traveller = trip.fahrer.find(job.context);
    const QString name = traveller ? traveller->GetFahrerName() : trip.fahrerName;
    const QString number = trip.entwurf ? QString() : u"ReiseNr. %1, "_s.arg(trip.reiseNr);
    const QString title = u"Reisekostenbericht, "_s + number + name;
    data.metaData = cQJMetaData(title, u"Reisekostenbericht drucken"_s, title);
    data.SetDocumentValue(u"Mit_DeckBlatt"_s, true);
    data.SetDocumentValue(u"Kumuliert"_s, false);
    setAbrechnung(data, printed);
    data.SetDocumentValue(u"Mit_Reisekosten"_s,
                          data.SetTableData(u"Reisekosten"_s, kostenfelder, druckzeilen(result.reisekosten)));
    setFahrzeug(data, printed, country);
    data.SetDocumentValue(u"Mit_Sachkosten"_s, data.SetTableData(u"Sachkosten"_s, sachbezugsfelder,
                                                                 druckzeilen(result.sachkosten)));
    data.SetDocumentValue(u"Mit_Belegliste"_s,
                          data.SetTableData(u"Belegliste"_s, belegfelder, result.belegliste));
    data.SetDocumentValue(
        u"Mit_Buchungsliste"_s,
        SetBuchungen(data, u"Buchungsliste"_s,
                     GetBuchungszeilen(trip, trip.buchungsliste, job.rates->steuersaetze.get(), 2)));
    setReise(data, trip);
    if (traveller)
        setFahrer(data, trip, *traveller, country);
    return data;
}

} // namespace

std::vector<cFormData> GetReiseberichte(const Druckauftrag &job)
{
    const cFormData empty(job.context);
    std::vector<cFormData> documents;
    for (const GedruckteReise &trip : job.reisen)
        documents.push_back(reisebericht(empty, trip, job));
    return documents;
}
