// A tax rate. Accounts, receipts and bookings name it by its name.
#pragma once

#include "persistence/lookup.h"

class cSteuerSatz : public cDatabaseTable {
public:
    enum Typ { Umsatzsteuer = 1, Vorsteuer };

    using cDatabaseTable::cDatabaseTable;
    QString name, beschreibung;
    Typ typ = Umsatzsteuer;
    int prozent = 0;         // hundredths of a percent
    bool berechnung = false; // of the gross amount, else of the net amount
    int naSteuerProzent = 0; // not deductible of the tax, and of the net amount
    int naNettoProzent = 0;

    const FieldTable &fields() const override;

protected:
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
    void checkDelete(Check &c) override;

private:
    static bool isUnused(Check &c, const QString &name);
};
