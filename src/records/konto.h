// An account of the firm's chart: receipt types, payment types and others. Receipts name theirs by its name,
// bookings by its row, with a copy of its number.
#pragma once

#include "persistence/lookup.h"

class cKonto : public cDatabaseTable {
public:
    enum Typ { Belegart, Zahlungsart }; // others are kept as they are
    enum Gruppe { Keine, Arbeitnehmer, Unternehmer, Kfz, Firma, Privat, Allgemein };

    using cDatabaseTable::cDatabaseTable;
    bool onlySystem = false; // came with the system
    bool available = true;
    int typ = Belegart;
    int art = Keine; // the group
    QString bezeichnung;
    int nummer = 0;
    QString steuerSatz; // names a tax rate; "-" or empty for none
    QString bemerkung;

    const FieldTable &fields() const override;

protected:
    void check(Check &c) override;
    bool NewUpdateCascade(ErrorList &errors) override;
    void checkDelete(Check &c) override;

private:
    bool isUnusedByReceipts(Check &c, const QString &name) const;
};
