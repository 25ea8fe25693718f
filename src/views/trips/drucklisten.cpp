// What is printed of all trips in the list: a document with a row for each trip, receipt or booking.
#include "business/trips/abrechnungkum.h"
#include "business/trips/reisekilometer.h"
#include "business/trips/reisetexte.h"
#include "views/trips/reisedruck.h"

#include <numeric>

cFormData listData(const Druckauftrag &job, const QString &name, const QString &filter)
{
    cFormData data(job.context, cQJMetaData(name, name + u" drucken"_s, name));
    data.SetDocumentValue(filter, job.filter);
    return data;
}

namespace {

// An amount of the statement: its column, and its sum over all trips.
struct Abrechnungsbetrag {
    QString spalte, summe;
    std::function<double(const GedruckteReise &)> wert;
};

double belegeOf(const Reisesummen &sums) // with the flat rates of tickets and own receipts
{
    return std::accumulate(sums.eigenbelege.begin(), sums.eigenbelege.end(),
                           sums.belege + sums.oevArbeitnehmer + sums.oevUnternehmer);
}
double kuerzungOf(const Reisesummen &sums)
{
    return sums.kuerzungPauschal + sums.GetBetragSumKuerzungHotel();
}
double reisekostenOf(const Reisesummen &sums)
{
    return sums.kmGeld + sums.verpflegung.summe() + sums.uebernachtung.summe() + sums.hotel + belegeOf(sums) -
           kuerzungOf(sums);
}

const std::vector<Abrechnungsbetrag> &abrechnungsbetraege()
{
    const auto sum = [](auto value) {
        return [=](const GedruckteReise &trip) { return double(std::invoke(value, trip.abrechnung.summen)); };
    };
    using S = Reisesummen;
    static const std::vector<Abrechnungsbetrag> amounts{
        {u"RA_BetragKmGeld"_s, u"RA_GesamtKG"_s, sum(&S::kmGeld)},
        {u"RA_BetragVerpflegung"_s, u"RA_GesamtVP"_s, sum([](const S &s) { return s.verpflegung.summe(); })},
        {u"RA_BetragUebernachtung"_s, u"RA_GesamtUE"_s,
         sum([](const S &s) { return s.uebernachtung.summe() + s.hotel; })},
        {u"RA_BetragBelege"_s, u"RA_GesamtBE"_s, sum(belegeOf)},
        {u"RA_BetragKuerzung"_s, u"RA_GesamtKU"_s, sum(kuerzungOf)},
        {u"RA_BetragReisekosten"_s, u"RA_GesamtRK"_s, sum(reisekostenOf)},
        {u"RA_ZahlungFirma"_s, u"RA_GesamtZF"_s, sum(&S::GetBetragSumZahlungFirma)},
        {u"RA_BetragVorschuss"_s, u"RA_GesamtVS"_s, sum(&S::vorschuss)},
        {u"RA_BetragSachbezug"_s, u"RA_GesamtSB"_s,
         [](const GedruckteReise &trip) {
             return trip.abrechnung.summen.sachbezug - trip.lohnsteuerAnteil();
         }},
        {u"RA_BetragAuszahlung"_s, u"RA_GesamtAZ"_s,
         [](const GedruckteReise &trip) { return trip.abrechnung.auszahlung; }},
    };
    return amounts;
}

template <class Value>
FormField<GedruckteReise> reisefeld(const QString &name, Value value)
{
    return {name, [=](const GedruckteReise &trip) { return FormValue(std::invoke(value, trip.reise)); }};
}

// What the trip list and the statement say of a trip, under names that begin with "RL" or "RA".
FormFields<GedruckteReise> reisefelder(const QString &prefix)
{
    const auto field = [&](const QString &name, auto value) { return reisefeld(prefix + name, value); };
    const bool isList = prefix == u"RL"; // it leaves out the "-" that older files have for what is missing
    const auto place = [&](const QString &name, cAdresse Strecke::*address) {
        const auto part = [=](QString cAdresse::*text) {
            return [=](const cReise &trip) {
                const QString &entered = trip.strecke.*address.*text;
                return isList && entered == u"-" ? QString() : entered;
            };
        };
        return FormFields<GedruckteReise>{
            field(name + u"Plz"_s, part(&cAdresse::plz)),
            field(name + u"Strasse"_s, part(&cAdresse::strasse)),
            field(name + u"Ort"_s, [=](const cReise &trip) { return (trip.strecke.*address).ort; })};
    };
    FormFields<GedruckteReise> fields{
        field(u"_RowID"_s, &cReise::GetRowID),
        field(u"_Entwurf"_s, &cReise::entwurf),
        field(u"_Reisetitel"_s, &cReise::vorlagetext),
        field(u"_ReiseNr"_s, &cReise::reiseNr),
        field(u"_Abfahrtzeit"_s, &cReise::datumvon),
        field(u"_Ankunftzeit"_s, &cReise::datumbis),
        field(u"_Art"_s, &cReise::art),
        field(u"_Reisender"_s, &cReise::fahrerName),
        field(u"_Zwischenziele"_s,
              [](const cReise &trip) { return GetZwischenzieleText(trip.strecke.zwischenziel); }),
        field(u"_GrundDerReise"_s, &cReise::grundderreise),
        field(u"_KmAbfahrt"_s, &cReise::kmreiseabfahrt),
        field(u"_KmGefahren"_s, &cReise::kmreiseges),
        betragsfeld<GedruckteReise>(prefix + u"_Gebucht"_s, &GedruckteReise::gebucht),
    };
    std::ranges::copy(place(u"_Start"_s, &Strecke::start), std::back_inserter(fields));
    std::ranges::copy(place(u"_Ziel"_s, &Strecke::ziel), std::back_inserter(fields));
    return fields;
}

} // namespace

std::vector<cFormData> GetReiseliste(const Druckauftrag &job)
{
    FormFields<GedruckteReise> fields = reisefelder(u"RL"_s);
    fields.insert(
        fields.end(),
        {reisefeld(u"RL_Mitfahrer"_s, [](const cReise &trip) { return trip.mitfahrer.size(); }),
         reisefeld(u"RL_FZKennzeichen"_s, &cReise::kennzeichen),
         reisefeld(u"RL_FZArt"_s, &cReise::fahrzeugart), reisefeld(u"RL_KmAnkunf"_s, &cReise::kmreiseankunft),
         reisefeld(u"RL_Notizen"_s, &cReise::notizen),
         betragsfeld<GedruckteReise>(u"RL_Auszahlung"_s,
                                     [](const GedruckteReise &trip) { return trip.abrechnung.auszahlung; })});
    cFormData data = listData(job, u"Reiseliste"_s, u"RL_Filter"_s);
    data.SetTableData(u"Reiseliste"_s, fields, job.reisen);
    return {data};
}

std::vector<cFormData> GetReiseabrechnung(const Druckauftrag &job)
{
    cFormData data = listData(job, u"Reiseabrechnung"_s, u"RA_Filter"_s);
    FormFields<GedruckteReise> fields = reisefelder(u"RA"_s);
    fields.insert(
        fields.end(),
        {reisefeld(u"RA_Notiz"_s, &cReise::notizen), reisefeld(u"RA_Kostenstelle"_s, &cReise::kostenstelle),
         reisefeld(u"RA_KfzStatus"_s, &cReise::fahrzeugStatus),
         reisefeld(u"RA_KmAnkunft"_s, &cReise::kmreiseankunft),
         reisefeld(u"RA_KmPrivat"_s, &cReise::kmPrivat), reisefeld(u"RA_KmArbeit"_s, &cReise::kmArbeit),
         reisefeld(u"RA_KmDienst"_s, [](const cReise &t) { return GetKilometer(t).dienstlich; })});
    for (const auto &[name, crossing] : {std::pair{u"RA_GrenzeHin"_s, &cTagespauschale::grenzeHin},
                                         {u"RA_GrenzeZurueck"_s, &cTagespauschale::grenzeZurueck}})
        fields.push_back(reisefeld(
            name, [crossing = crossing](const cReise &trip) { return GetGrenzeText(trip, crossing); }));
    const auto setSum = [&](const QString &name, const auto &value) {
        double sum = 0;
        for (const GedruckteReise &trip : job.reisen)
            sum += value(trip);
        data.SetDocumentValue(name, sum / 100);
    };
    for (const Abrechnungsbetrag &amount : abrechnungsbetraege()) {
        fields.push_back(betragsfeld<GedruckteReise>(amount.spalte, amount.wert));
        setSum(amount.summe, amount.wert);
    }
    setSum(u"RA_LohnsteuerAnteil"_s, std::mem_fn(&GedruckteReise::lohnsteuerAnteil));
    setSum(u"RA_GesamtKM"_s, [](const GedruckteReise &trip) { return trip.reise.kmreiseges * 100.0; });
    data.SetTableData(u"Reiseabrechnung"_s, fields, job.reisen);

    AbrechnungslisteKum settlement;
    for (const GedruckteReise &trip : job.reisen)
        settlement.add(trip.reise, trip.abrechnung, *job.rates);
    std::vector<cAbrechnungsliste> rows = settlement.GetRows();
    for (cAbrechnungsliste &row : rows) {
        row.bezeichnung = row.art;
        row.notiz.clear();
    }
    SetAbrechnung(data, rows);
    return {data};
}
