#include "business/trips/abrechnungkum.h"

#include "business/trips/abrechnungsgruppen.h"
#include "business/trips/berechnung.h"

using Zeilen = std::vector<cAbrechnungsliste>;

static void mergeReceipt(Zeilen &rows, const cBelegliste &receipt)
{
    const cBeleg &beleg = *receipt.beleg;
    const QString rate = beleg.steuersatz == u"-" ? u"steuerfrei"_s : beleg.steuersatz;
    const QString text = receipt.GetTextSumme() + u' ' + rate;
    cAbrechnungsliste &sum = merge(rows, {.zeilenArt = cAbrechnungsliste::Zeile,
                                          .bezeichnung = text,
                                          .art = text,
                                          .summeSW = receipt.summeSW,
                                          .steuerSatz = beleg.steuersatz,
                                          .steuerBetrag = receipt.steuerBetrag});
    if (sameText(receipt.belegart, u"Bewirtungskosten") && !beleg.bewPersonen.isEmpty())
        sum.zusatz += (sum.zusatz.isEmpty() ? u"Bew. Pers: "_s : u", "_s) + beleg.bewPersonen;
}

void AbrechnungslisteKum::add(const cReise &trip, const Reisekostenabrechnung &result,
                              const Reisesaetze &rates)
{
    if (!rates.regeln)
        return;
    const Steuersaetze &taxes = *rates.steuersaetze;
    const auto allowances = rates.regeln->leistungen;
    for (const TripRules::Leistung &paid : allowances) {
        const double amount = paid.betrag(result.summen);
        if (amount == 0)
            continue;
        const QString rate = paid.besteuert ? rates.konten->GetValueSteuersatz(paid.konten.of(trip)) : u"-"_s;
        merge(m_pauschalen, GetZeile(taxes, cAbrechnungsliste::Zeile, paid.nameKum(), amount,
                                     rate.isEmpty() ? u"-"_s : rate));
    }
    // In the country's order, whichever trip had one first.
    std::ranges::stable_sort(m_pauschalen, {}, [&](const cAbrechnungsliste &row) {
        return std::ranges::find(allowances, row.art, &TripRules::Leistung::nameKum) - allowances.begin();
    });
    for (const cBelegliste &receipt : result.belegliste) {
        if (receipt.zaehlt)
            mergeReceipt(m_belege, receipt);
    }
    for (const cAbrechnungsliste &row : GetKuerzungen(rates, trip, result.summen))
        merge(m_kuerzungen, row);
    if (result.summen.vorschuss != 0)
        merge(m_vorschuss, GetVorschuss(taxes, result.summen));
    for (cAbrechnungsliste row : GetAbzuege(taxes, trip, result.summen)) {
        row.zeilenArt = cAbrechnungsliste::Zeile; // as forms know it here
        merge(m_abzuege, row);
    }
    m_hasTrips = true;
}

std::vector<cAbrechnungsliste> AbrechnungslisteKum::GetRows() const
{
    if (!m_hasTrips)
        return {};
    Abrechnungsgruppen list;
    list.begin(cAbrechnungsliste::Gruppe, u"Betrag Pauschalen"_s);
    list.add(m_pauschalen);
    list.begin(cAbrechnungsliste::Gruppe, u"Betrag Belege"_s);
    list.add(m_belege);
    list.begin(cAbrechnungsliste::Gruppe, u"Betrag Kürzungen"_s);
    list.add(m_kuerzungen);
    list.addSum();
    for (const cAbrechnungsliste &row : m_vorschuss)
        list.addAlone(row);
    list.begin(cAbrechnungsliste::Abzuege, u"Abzüge"_s);
    list.add(m_abzuege);
    return std::move(list).withPayout();
}
