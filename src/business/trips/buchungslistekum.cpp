#include "business/trips/buchungslistekum.h"

#include "business/masterdata/steuersatz.h"
#include "core/numbers.h"

void BuchungslisteKum::add(const std::vector<cBuchungsliste> &lines, const Steuersaetze &rates)
{
    for (const cBuchungsliste &line : lines) {
        auto row = std::ranges::find_if(m_rows, [&](const Zeile &other) {
            return other.zeilenArt == line.zeilenArt && other.konto == line.konto &&
                   sameText(other.art, line.art);
        });
        if (row == m_rows.end()) {
            row = m_rows.insert(row, {.zeilenArt = line.zeilenArt,
                                      .kostenArt = line.kostenArt,
                                      .art = line.art,
                                      .konto = line.konto,
                                      .steuerSatz = line.steuerSatz});
        }
        row->summeSW += roundHalfUp(line.summeSW);
        row->steuerBetrag += rates.GetSteuerbetrag(line.steuerSatz, line.summeSW, true);
        if (!sameText(row->steuerSatz, line.steuerSatz))
            row->steuerSatz = u"<div>"_s;
    }
}

std::vector<BuchungslisteKum::Zeile> BuchungslisteKum::GetRows() const
{
    using B = cBuchungsliste;
    std::vector<Zeile> rows;
    if (m_rows.empty())
        return rows;
    const auto append = [&](B::ZeilenArt kind) {
        std::ranges::copy_if(m_rows, std::back_inserter(rows),
                             [&](const Zeile &row) { return row.zeilenArt == kind; });
    };
    append(B::Kosten);
    std::ranges::stable_sort(rows, {}, &Zeile::kostenArt);
    Zeile sum{.zeilenArt = B::Summe, .art = u"Summe"_s};
    for (const Zeile &cost : rows) {
        sum.summeSW += cost.summeSW;
        sum.steuerBetrag += cost.steuerBetrag;
    }
    rows.push_back(sum);
    for (const B::ZeilenArt kind : {B::Vorschuss, B::Abzug, B::Auszahlung})
        append(kind);
    return rows;
}
