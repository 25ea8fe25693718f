// The bookings of trips, as the travel report and the list of bookings print them.
#include "business/trips/buchungslistekum.h"
#include "business/trips/reisetexte.h"
#include "views/trips/reisedruck.h"

std::vector<Buchungszeile> GetBuchungszeilen(const cReise &trip, const std::vector<cBuchungsliste> &lines,
                                             const Steuersaetze *taxes, size_t summedFrom, bool beforePayout)
{
    std::vector<Buchungszeile> rows;
    Buchungszeile sum{{.zeilenArt = cBuchungsliste::Summe, .buchungstext = u"Summe"_s}};
    sum.referenz = trip.reiseNr;
    int previous = cBuchungsliste::Kosten;
    for (const cBuchungsliste &line : lines) {
        Buchungszeile row{line, taxes ? taxes->GetSteuerbetrag(line.steuerSatz, line.summeSW, true) : 0};
        row.referenz = trip.reiseNr;
        if (line.zeilenArt == cBuchungsliste::Kosten) {
            sum.summeSW += row.summeSW;
            sum.steuerBetrag += row.steuerBetrag;
        } else if (previous == cBuchungsliste::Kosten && rows.size() >= summedFrom &&
                   (beforePayout || line.zeilenArt != cBuchungsliste::Auszahlung)) {
            rows.push_back(sum);
        }
        rows.push_back(row);
        previous = line.zeilenArt;
    }
    return rows;
}

using Buchung = Buchungszeile;
static const FormFields<Buchung> buchungsfelder{
    {u"BU_BuchungenVorhanden"_s, &Buchung::mitBuchungen},
    {u"BU_Zeilenart"_s, &Buchung::zeilenArt},
    {u"BU_Export"_s, &Buchung::buchungExport},
    {u"BU_Datum"_s, &Buchung::datum},
    {u"BU_Art"_s, &Buchung::art},
    {u"BU_Text"_s, &Buchung::buchungstext},
    {u"BU_Reisetitel"_s, &Buchung::reisetitel},
    {u"BU_Konto"_s, &Buchung::konto},
    betragsfeld<Buchung>(u"BU_SummeSW"_s, &Buchung::summeSW),
    betragsfeld<Buchung>(u"BU_Steuerbetrag"_s, &Buchung::steuerBetrag),
    betragsfeld<Buchung>(u"BU_Nettobetrag"_s, &Buchung::nettoBetrag),
    {u"BU_Steuersatz"_s, &Buchung::steuerSatz},
    betragsfeld<Buchung>(u"BU_SummeFW"_s, &Buchung::summeFW),
    {u"BU_Kurs"_s, &Buchung::kurs},
    {u"BU_Waehrung"_s, &Buchung::waehrung},
    {u"BU_Kostenstelle"_s, &Buchung::kostenstelle1},
    {u"BU_Referenz"_s, &Buchung::referenz},
    {u"BU_Notiz"_s, &Buchung::bemerkung}};

bool SetBuchungen(cFormData &data, const QString &table, const std::vector<Buchungszeile> &rows)
{
    return data.SetTableData(table, buchungsfelder, rows);
}

std::vector<cFormData> GetReisebuchungen(const Druckauftrag &job)
{
    std::vector<Buchungszeile> rows, kinds;
    BuchungslisteKum all;
    for (const auto &[trip, result] : job.reisen) {
        const std::vector<cBuchungsliste> &lines = trip.buchungsliste;
        const bool isBooked = !lines.empty() && lines[0].zeilenArt != cBuchungsliste::Auszahlung;
        constexpr int heading = 5; // forms know the number
        std::vector<Buchungszeile> ofTrip{{{.zeilenArt = heading, .buchungstext = GetReiseTitel(trip)}}};
        if (isBooked)
            std::ranges::copy(GetBuchungszeilen(trip, lines, job.rates->steuersaetze.get(), 0),
                              std::back_inserter(ofTrip));
        else
            ofTrip[0].buchungstext.prepend(u"Keine Buchungen zu "_s);
        for (Buchungszeile &row : ofTrip) {
            row.reisetitel = trip.vorlagetext;
            row.mitBuchungen = isBooked;
            rows.push_back(row);
        }
        all.add(lines, *job.rates->steuersaetze);
    }
    for (const BuchungslisteKum::Zeile &kind : all.GetRows())
        kinds.push_back({{.konto = kind.konto,
                          .zeilenArt = kind.zeilenArt,
                          .art = kind.art,
                          .buchungstext = kind.art,
                          .steuerSatz = kind.steuerSatz,
                          .summeSW = kind.summeSW},
                         kind.steuerBetrag});
    cFormData data = listData(job, u"Reisebuchungen"_s, u"BU_Filter"_s);
    SetBuchungen(data, u"BuchungslisteKum"_s, kinds);
    SetBuchungen(data, u"Buchungsliste"_s, rows);
    return {data};
}
