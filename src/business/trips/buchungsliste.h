// One line of what a trip books: an amount on an account, in hundredths of the firm's currency and of its
// own.
#pragma once

#include "persistence/childtable.h"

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

    static const ChildTable<cBuchungsliste> &table();
};
