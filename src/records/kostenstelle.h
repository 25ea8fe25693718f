// A cost centre. Receipts, journeys, trips, templates and bookings name it by its name.
#pragma once

#include "persistence/lookup.h"

class cKostenstelle : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;
    QString name, beschreibung, bemerkung;

    const FieldTable &fields() const override;

protected:
    void check(Check &c) override;
    void checkDelete(Check &c) override;

private:
    static bool isUnused(Check &c, const QString &name);
};
