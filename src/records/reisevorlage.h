// A template for new trips. Its driver and vehicle are kept as numbers, so that none is lost when it can't be
// found.
#pragma once

#include "persistence/lookup.h"
#include "records/zwischenziel.h"

class cReiseVorlage : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;
    QString vorlagetext;
    QString kostenstelle;
    RowId fahrzeug_id = 0; // the vehicle's number; 0 for none
    QString persNr_id;     // the traveller's; empty for none
    int kmgefahren = 0;
    int art = 0; // as trips have it
    QString startplz, startort, startstrasse;
    QString zielplz, zielort, zielstrasse;
    RowId ziellandID = 0; // the country's number; 0 for none
    QString grundderreise;
    QList<cZwischenziel> zwischenziel;

    const FieldTable &fields() const override;

protected:
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
};
