// The bookings of several trips in one list: those of the same kind and account stand in one row.
//
//     BuchungslisteKum bookings;
//     for (const cReise &trip : trips)
//         bookings.add(trip.buchungsliste, *rates);
//     print(bookings.GetRows());
#pragma once

#include "business/trips/buchungsliste.h"

class Steuersaetze;

class BuchungslisteKum {
public:
    // Amounts are whole hundredths.
    struct Zeile {
        int zeilenArt = cBuchungsliste::Kosten;
        int kostenArt = cBuchungsliste::Uebernachtung;
        QString art;
        int konto = 0;
        double summeSW = 0, steuerBetrag = 0;
        double nettoBetrag() const { return summeSW - steuerBetrag; }
        QString steuerSatz; // "<div>" where they differ
    };

    void add(const std::vector<cBuchungsliste> &lines, const Steuersaetze &rates);
    // The costs by their kinds, their sum, advances, deductions and payouts; none when there was no booking.
    std::vector<Zeile> GetRows() const;

private:
    std::vector<Zeile> m_rows;
};
