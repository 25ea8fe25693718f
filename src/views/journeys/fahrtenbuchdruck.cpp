#include "views/journeys/fahrtenbuchdruck.h"

#include "business/journeys/fahrtprotokoll.h"
#include "business/trips/reisetexte.h"

void addKilometer(Kilometer &sums, const cFahrt &journey)
{
    if (journey.art == cFahrt::Dienstlich)
        sums.dienstlich += journey.GetKmGefahren();
    else if (journey.art == cFahrt::Privat)
        sums.privat += journey.GetKmGefahren();
    else if (journey.art == cFahrt::Arbeit)
        sums.arbeit += journey.GetKmGefahren();
}

namespace {

// Forms see a time of day as a moment of this day.
QDateTime timeOf(const QDateTime &moment)
{
    return moment.isValid() ? mDateTime::moment(QDate(1904, 1, 1), moment.time()) : QDateTime();
}

FormFields<cFahrt> fahrtFelder()
{
    using F = cFahrt;
    const auto address = [](cAdresse Strecke::*end, QString cAdresse::*part) {
        return [=](const F &journey) { return FormValue(journey.strecke.*end.*part); };
    };
    constexpr auto start = &Strecke::start, ziel = &Strecke::ziel;
    const auto ofVehicle = [](const F &journey, QString cFahrzeug::*text) {
        const auto vehicle = journey.fahrzeug.find(journey.CreateQuery());
        return vehicle ? (*vehicle).*text : QString();
    };
    return {
        {u"FB_RowID"_s, [](const F &journey) { return double(journey.GetRowID()); }},
        {u"FB_FahrtID"_s, [](const F &journey) { return double(journey.fahrt_id); }},
        {u"FB_Status"_s, &F::status},
        {u"FB_KfzKennzeichenAlt"_s,
         [=](const F &journey) {
             const bool isSame = journey.kennzeichen == ofVehicle(journey, &cFahrzeug::kennzeichen);
             return isSame ? QString() : journey.kennzeichen;
         }},
        {u"FB_KfzKennzeichen"_s,
         [=](const F &journey) { return ofVehicle(journey, &cFahrzeug::kennzeichen); }},
        {u"FB_KfzTyp"_s, [=](const F &journey) { return ofVehicle(journey, &cFahrzeug::typ); }},
        {u"FB_Kostenstelle"_s, &F::kostenstelle},
        {u"FB_Fahrer"_s, &F::fahrerName},
        {u"FB_FahrtArt"_s, &F::art},
        {u"FB_Ankunftzeit"_s, &F::datumbis},
        {u"FB_UhrzeitAnkunft"_s, [](const F &journey) { return timeOf(journey.datumbis); }},
        {u"FB_Abfahrtzeit"_s, &F::datumvon},
        {u"FB_UhrzeitAbfahrt"_s, [](const F &journey) { return timeOf(journey.datumvon); }},
        {u"FB_kmStandAbfahrt"_s, &F::kmstandabfahrt},
        {u"FB_kmStandAnkunft"_s, &F::kmstandankunft},
        {u"FB_kmGefahren"_s, &F::GetKmGefahren},
        {u"FB_StartOrt"_s, address(start, &cAdresse::ort)},
        {u"FB_StartPLZ"_s, address(start, &cAdresse::plz)},
        {u"FB_StartStrasse"_s, address(start, &cAdresse::strasse)},
        {u"FB_ZielOrt"_s, address(ziel, &cAdresse::ort)},
        {u"FB_ZielPLZ"_s, address(ziel, &cAdresse::plz)},
        {u"FB_ZielStrasse"_s, address(ziel, &cAdresse::strasse)},
        {u"FB_Zwischenziele"_s,
         [](const F &journey) { return GetZwischenzieleText(journey.strecke.zwischenziel); }},
        {u"FB_GrundDerFahrt"_s, &F::grundderfahrt},
        {u"FB_Notizen"_s, &F::notizen},
    };
}

void setTotals(cFormData &data, const std::vector<cFahrt> &journeys)
{
    Kilometer sums;
    double total = 0;
    int last = 0;
    for (const cFahrt &journey : journeys) {
        addKilometer(sums, journey);
        total += journey.GetKmGefahren();
        last = std::max(last, journey.kmstandankunft);
    }
    const Kilometer share = mLookupAndFormat::KilometerGetAnteil(total, sums);
    data.SetDocumentValue(u"FB_DienstGesamtKm"_s, sums.dienstlich);
    data.SetDocumentValue(u"FB_DienstGesamtProzent"_s, share.dienstlich / 100);
    data.SetDocumentValue(u"FB_PrivatGesamtKm"_s, sums.privat);
    data.SetDocumentValue(u"FB_PrivatGesamtProzent"_s, share.privat / 100);
    data.SetDocumentValue(u"FB_ArbeitGesamtKm"_s, sums.arbeit);
    data.SetDocumentValue(u"FB_ArbeitGesamtProzent"_s, share.arbeit / 100);
    data.SetDocumentValue(u"FB_GesamtKmGefahren"_s, total);
    data.SetDocumentValue(u"FB_GesamtKmEnde"_s, last);
}

cQJMetaData titles(const std::vector<cFahrzeug> &vehicles)
{
    const QString plate = vehicles.size() == 1 ? vehicles.front().kennzeichen : QString();
    const QString title = u"Fahrtenbuch (%1)"_s.arg(plate.isEmpty() ? u"diverse Fahrzeuge"_s : plate);
    cQJMetaData metaData(plate.isEmpty() ? title : u"Fahrtenbuch, "_s + plate, title + u" drucken"_s);
    metaData.setMailTitle(title);
    return metaData;
}

} // namespace

cFormData GetFahrtenbuch(const cFilterFahrt &filter, const std::vector<cFahrzeug> &vehicles,
                         ErrorList &errors)
{
    const iQueryContext context = filter.CreateQueryContext();
    const std::vector<cFahrt> journeys = cFahrt::GetList(context, errors, filter.current());
    cFormData data(context, titles(vehicles));
    data.SetTableData(u"Fahrt"_s, fahrtFelder(), journeys);
    setTotals(data, journeys);
    data.SetDocumentValue(u"FB_Filter"_s, filter.GetFilterText());
    data.SetDocumentValue(u"FB_AusgabeMultiple"_s, vehicles.size() != 1);
    return data;
}

std::vector<cFormData> GetFahrtenbuecher(cFilterFahrt &filter, const std::vector<cFahrzeug> &vehicles,
                                         ErrorList &errors)
{
    FormFields<cFahrt> fields = fahrtFelder();
    fields.push_back(
        {u"FB_LogDatum"_s, [](const cFahrt &version) { return MomentText(version.GetTimestamp()); }});
    std::vector<cFormData> documents;
    const QList<RowId> chosen = filter.fahrzeuge;
    for (const cFahrzeug &vehicle : vehicles) {
        filter.fahrzeuge = {vehicle.fahrzeug_id};
        std::vector<cFahrt> versions;
        for (const auto &version :
             cFahrtProtokoll::GetListFahrtProtokoll(filter.CreateQueryContext(), errors, filter.current()))
            versions.push_back(*version);
        cFormData &data = documents.emplace_back(GetFahrtenbuch(filter, vehicles, errors));
        data.SetTableData(u"FahrtProtokoll"_s, fields, versions);
        data.SetDocumentValue(u"FB_Fahrzeugart"_s, vehicle.art);
        data.SetDocumentValue(u"Mit_Fahrtenbuch"_s, true);
        data.SetDocumentValue(u"Mit_Protokoll"_s, true);
    }
    filter.fahrzeuge = chosen;
    return documents;
}
