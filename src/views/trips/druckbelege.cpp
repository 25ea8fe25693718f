// The receipts of all listed trips, trip by trip, and those of one kind together.
#include "business/trips/berechnung.h"
#include "business/trips/reisetexte.h"
#include "views/trips/reisedruck.h"

namespace {

struct Belegzeile {
    enum Art { Beleg, Reise, Summe }; // forms know the numbers

    Art art = Beleg;
    RowId id = 0;
    QString text, reisetitel;
    bool mitBelegen = true;
    std::shared_ptr<const cBeleg> beleg = {}; // of a receipt's own row
    double summeSW = 0, steuerBetrag = 0, summeFW = 0;
    QString belegNr = {}, steuersatz = {};

    double nettoBetrag() const { return summeSW - steuerBetrag; }
    void add(const cBelegliste &receipt)
    {
        summeSW += receipt.summeSW;
        steuerBetrag += receipt.steuerBetrag;
    }
};

template <class Value>
FormField<Belegzeile> vomBeleg(const QString &name, Value cBeleg::*value)
{
    return {name,
            [=](const Belegzeile &row) { return FormValue(row.beleg ? (*row.beleg).*value : Value()); }};
}

const FormFields<Belegzeile> belegzeilenfelder{
    {u"BL_BelegeVorhanden"_s, &Belegzeile::mitBelegen},
    {u"BL_ZeilenArt"_s, [](const Belegzeile &row) { return int(row.art); }},
    {u"BL_RowID"_s, &Belegzeile::id},
    vomBeleg(u"BL_Datum"_s, &cBeleg::datum),
    {u"BL_BelegNr"_s, &Belegzeile::belegNr},
    vomBeleg(u"BL_Referenz"_s, &cBeleg::referenz),
    {u"BL_Art"_s, &Belegzeile::text},
    {u"BL_Reisetitel"_s, &Belegzeile::reisetitel},
    vomBeleg(u"BL_BewPersonen"_s, &cBeleg::bewPersonen),
    betragsfeld<Belegzeile>(u"BL_BetragSW"_s, &Belegzeile::summeSW),
    betragsfeld<Belegzeile>(u"BL_Steuerbetrag"_s, &Belegzeile::steuerBetrag),
    betragsfeld<Belegzeile>(u"BL_Nettobetrag"_s, &Belegzeile::nettoBetrag),
    betragsfeld<Belegzeile>(u"BL_BetragFW"_s, &Belegzeile::summeFW),
    {u"BL_Steuersatz"_s, &Belegzeile::steuersatz},
    vomBeleg(u"BL_Kurs"_s, &cBeleg::kurs),
    vomBeleg(u"BL_Waehrung"_s, &cBeleg::waehrung),
    vomBeleg(u"BL_Zahlungsart"_s, &cBeleg::zahlungsart),
    vomBeleg(u"BL_Kostenstelle"_s, &cBeleg::kostenstelle),
    vomBeleg(u"BL_Notiz"_s, &cBeleg::notiz)};

// Amounts of different currencies have no sum.
double summeFW(const std::vector<cBelegliste> &receipts)
{
    double sum = 0;
    for (const cBelegliste &row : receipts) {
        if (!sameText(row.beleg->waehrung, receipts[0].beleg->waehrung))
            return 0;
        sum += row.beleg->summeFW;
    }
    return sum;
}

void addReise(std::vector<Belegzeile> &rows, const cReise &trip, const std::vector<cBelegliste> &receipts)
{
    Belegzeile heading{Belegzeile::Reise, trip.reise_id, GetReiseTitel(trip), trip.vorlagetext};
    heading.mitBelegen = !receipts.empty();
    if (receipts.empty())
        heading.text.prepend(u"Keine Belege zu "_s);
    rows.push_back(heading);
    if (receipts.empty())
        return;
    Belegzeile sum{Belegzeile::Summe, trip.reise_id, u"Summe Belege zu "_s + GetReiseKurztitel(trip),
                   trip.vorlagetext};
    sum.summeFW = summeFW(receipts);
    for (const cBelegliste &receipt : receipts) {
        Belegzeile row{Belegzeile::Beleg, receipt.beleg->GetRowID(), receipt.belegArtText, trip.vorlagetext};
        row.beleg = receipt.beleg;
        row.belegNr = receipt.beleg->belegNr;
        row.steuersatz = receipt.beleg->steuersatz;
        row.summeFW = receipt.beleg->summeFW;
        row.add(receipt);
        sum.add(receipt);
        rows.push_back(row);
    }
    rows.push_back(sum);
}

void addToKind(std::vector<Belegzeile> &kinds, const cReise &trip, const cBelegliste &receipt)
{
    auto kind = std::ranges::find_if(
        kinds, [&](const Belegzeile &other) { return sameText(other.text, receipt.belegArtText); });
    if (kind == kinds.end()) {
        kind = kinds.insert(kind, {Belegzeile::Beleg, 0, receipt.belegArtText, trip.vorlagetext});
        kind->belegNr = u"-"_s;
        kind->steuersatz = receipt.beleg->steuersatz;
    }
    if (!sameText(kind->steuersatz, receipt.beleg->steuersatz))
        kind->steuersatz = u"<div>"_s;
    kind->add(receipt);
}

} // namespace

std::vector<cFormData> GetReisebelege(const Druckauftrag &job)
{
    std::vector<Belegzeile> rows, kinds;
    for (const GedruckteReise &trip : job.reisen) {
        const std::vector<cBelegliste> receipts = GetBerichtBeleg(trip.reise, *job.rates);
        addReise(rows, trip.reise, receipts);
        for (const cBelegliste &receipt : receipts)
            addToKind(kinds, trip.reise, receipt);
    }
    cFormData data = listData(job, u"Belegliste"_s, u"BL_Filter"_s);
    data.SetTableData(u"BeleglisteKum"_s, belegzeilenfelder, kinds);
    data.SetTableData(u"Belegliste"_s, belegzeilenfelder, rows);
    return {data};
}
