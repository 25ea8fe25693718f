// The receipts of all listed trips, trip by trip, and those of one kind together.
#include "business/trips/berechnung.h"
#include "business/trips/reisetexte.h"
#include "views/receipts/belegdruck.h"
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

const FormFields<Belegzeile> belegzeilenfelder =
    mitBelegfeldern<Belegzeile>({{u"BL_BelegeVorhanden"_s, &Belegzeile::mitBelegen},
                                 {u"BL_ZeilenArt"_s, [](const Belegzeile &row) { return int(row.art); }},
                                 {u"BL_RowID"_s, &Belegzeile::id},
                                 {u"BL_BelegNr"_s, &Belegzeile::belegNr},
                                 {u"BL_Art"_s, &Belegzeile::text},
                                 {u"BL_Reisetitel"_s, &Belegzeile::reisetitel},
                                 betragsfeld<Belegzeile>(u"BL_BetragSW"_s, &Belegzeile::summeSW),
                                 betragsfeld<Belegzeile>(u"BL_Steuerbetrag"_s, &Belegzeile::steuerBetrag),
                                 betragsfeld<Belegzeile>(u"BL_Nettobetrag"_s, &Belegzeile::nettoBetrag),
                                 betragsfeld<Belegzeile>(u"BL_BetragFW"_s, &Belegzeile::summeFW),
                                 {u"BL_Steuersatz"_s, &Belegzeile::steuersatz}},
                                u"BL_"_s, [](const Belegzeile &row) { return row.beleg.get(); });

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
        kind->steuersatz = steuersatzOf(*receipt.beleg);
    }
    if (!sameText(kind->steuersatz, steuersatzOf(*receipt.beleg)))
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
