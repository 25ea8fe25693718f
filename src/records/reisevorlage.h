// A template for new trips. Its driver and vehicle are kept as numbers, so that none is lost when it can't be
// found.
#pragma once

#include "core/dictionary.h"
#include "persistence/lookup.h"
#include "records/zwischenziel.h"

struct Vorlagensuche {
    RowId fahrzeug = 0; // only templates of this vehicle and those without one
    QString text = {};  // the name or the reason contains it
    QString order = u"Vorlagetext"_s;
};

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

    static std::vector<cReiseVorlage> GetList(const iQueryContext &context, ErrorList &errors,
                                              const Vorlagensuche &search = {});

    // The texts of an exported line by the names of their fields.
    Dictionary ConvertForExport() const;

protected:
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
};
