// One line of what a trip books: an amount on an account, in hundredths of the firm's currency and of its
// own.
#pragma once

#include "core/dictionary.h"
#include "persistence/childtable.h"

struct TripRules;

struct cBuchungsliste {
    enum ZeilenArt { Kosten, Summe, Abzug, Auszahlung, Vorschuss }; // stored, but for the sum
    enum KostenArt {                                                // stored
        Uebernachtung,
        Verpflegung,
        Fahrtkosten,
        Beleg,
        Kuerzung,
        ZuVerrechnen,
        Abzuege,
        Ausbezahlt,
    };

    RowId rowID = 0;
    RowId konto_id = 0;
    int konto = 0;
    int kostenArt = Uebernachtung, zeilenArt = Kosten;
    QString art, buchungstext;
    QString buchungID; // begins with the code by which sums and accounts find the line: "UPE", "KMP" …
    bool buchungExport = false;
    QDate datum;
    QString gruppe, belegNr, referenz, bemerkung;
    int gruppeNr = 0;
    QString steuerSatz; // names a tax rate; empty for none
    double summeSW = 0, summeFW = 0;
    QString waehrung;
    double kurs = 0;
    int faktor = 0;
    QString kostenstelle1, kostenstelle2;
    bool isOpen() const { return !buchungExport && summeFW != 0; } // accounting is still to get it
    bool operator==(const cBuchungsliste &) const = default;

    static const ChildTable<cBuchungsliste> &table();

    // The number of the trip that a stored line belongs to; 0 without one.
    static RowId GetValueReiseID(const iQueryContext &context, RowId line);

    // Whether accounting has got stored lines. Where it lacks one, its trip isn't exported.
    static bool SetStatusExportiert(const iQueryContext &context, const QList<RowId> &lines, bool exported,
                                    ErrorList &errors);
    // Lines that were computed anew are exported when accounting has got the same ones, each once.
    static void BuchungSetExportKz(std::vector<cBuchungsliste> &lines, std::vector<cBuchungsliste> stored);
    // What that means for the others that accounting has got; empty when there are none.
    static QString GetStornohinweis(const std::vector<cBuchungsliste> &lines,
                                    const std::vector<cBuchungsliste> &stored);

    // The amounts in the firm's currency by the codes of the country's bookings.
    static Dictionary GetSumBetraege(const std::vector<cBuchungsliste> &lines, const TripRules &rules);
};
