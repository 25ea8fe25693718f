// A receipt of a firm, of a journey or of a trip. Amounts are hundredths of their currency.
#pragma once

#include "persistence/lookup.h"

class cBeleg : public cDatabaseTable {
public:
    // Whose it is: of the firm (UNBEKANNT), of a journey (by the identifier of its row) or of a trip (by its
    // number).
    using Source = cDBEntity::DB_ENTITY;

    using cDatabaseTable::cDatabaseTable;
    Source source = cDBEntity::UNBEKANNT;
    RowId source_id = 0;
    RowId reise_id = 0; // the number of the trip that has taken over a journey's receipt

    QDate datum;
    QString belegNr; // the group and the number in it, which are derived from it
    QString gruppe;
    int gruppeNr = 0;
    QString referenz;
    QString belegtext;  // the receipt type: an account by its name, or a fixed kind such as "Eigenbeleg"
    int belegArt = 0;   // which kind of own receipt or ticket
    QString steuersatz; // names a tax rate; "-" or empty for none
    QString zahlungsart;
    QString kostenstelle, notiz;

    double betrag = 0;  // in its currency
    double summeFW = 0; // less the deduction
    double summeSW = 0; // the same in the firm's currency, tax included
    double abzug() const { return betrag - summeFW; }
    QString waehrung;
    double kurs = 0; // so many of the currency for `faktor` of the firm's
    int faktor = 0;

    double menge = 0; // of fuel, in hundredths
    QString einheit;
    bool bahnCard = false;
    QDate hotelAnkunft;
    int hotelTage = 0; // nights
    QString bewPersonen;
    bool keinBeleg = false;      // there is no document
    bool keinePauschale = false; // an own receipt without its flat rate

    bool createBelegart = false; // with the receipt, when it is imported

    const FieldTable &fields() const override;
};

using Belege =
    std::vector<std::shared_ptr<cBeleg>>; // of a journey or trip, which share them with their panes
