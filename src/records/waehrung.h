// A currency of a firm. `kurs` units of it are worth `faktor` units of the firm's standard currency.
#pragma once

#include "persistence/lookup.h"

class cWaehrung : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;
    QString isoCode, name, zeichen;
    int faktor = 1;
    double kurs = 1;

    const FieldTable &fields() const override;

protected:
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
    void checkDelete(Check &c) override;
};
