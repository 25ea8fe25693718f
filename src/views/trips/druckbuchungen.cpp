// The bookings of trips, as the travel report and the list of bookings print them.
#include "views/trips/reisedruck.h"

std::vector<Buchungszeile> GetBuchungszeilen(const cReise &trip, const Steuersaetze &taxes, size_t summedFrom)
{
    std::vector<Buchungszeile> rows;
    Buchungszeile sum{{.zeilenArt = cBuchungsliste::Summe, .buchungstext = u"Summe"_s}};
    int previous = cBuchungsliste::Kosten;
    for (const cBuchungsliste &line : trip.buchungsliste) {
        Buchungszeile row{line, taxes.GetSteuerbetrag(line.steuerSatz, line.summeSW, true)};
        row.referenz = trip.reiseNr;
        if (line.zeilenArt == cBuchungsliste::Kosten) {
            sum.summeSW += row.summeSW;
            sum.steuerBetrag += row.steuerBetrag;
        } else if (previous == cBuchungsliste::Kosten && rows.size() >= summedFrom) {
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

bool SetBuchungsliste(cFormData &data, const std::vector<Buchungszeile> &rows)
{
    return data.SetTableData(u"Buchungsliste"_s, buchungsfelder, rows);
}
