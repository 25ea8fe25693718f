// The settlements of several trips in one: what is of the same kind stands in one row.
//
//     AbrechnungslisteKum settlement;
//     for (const cReise &trip : trips)
//         settlement.add(trip, GetReisekostenabrechnung(trip, *rates), *rates);
//     print(settlement.GetRows());
#pragma once

#include "business/trips/abrechnung.h"

class AbrechnungslisteKum {
public:
    void add(const cReise &trip, const Reisekostenabrechnung &result, const Reisesaetze &rates);
    std::vector<cAbrechnungsliste> GetRows() const; // none when there was no trip

private:
    using Zeilen = std::vector<cAbrechnungsliste>;

    Zeilen m_pauschalen, m_belege, m_kuerzungen, m_vorschuss, m_abzuege;
    bool m_hasTrips = false;
};
