// What templates for new journeys and for new trips have in common.
#pragma once

#include "business/journeys/strecke.h"
#include "persistence/lookup.h"
#include "persistence/reference.h"

class cFahrer;
class cFahrzeug;

struct Vorlagensuche {
    RowId fahrzeug = 0; // only templates of this vehicle and those without one
    QString text = {};  // the name or the reason contains it
    QString order = u"Vorlagetext"_s;

    Selection in(const QString &reason) const; // the column that holds it
};

class cVorlage : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;
    QString vorlagetext;
    Reference<cFahrzeug, RowId> fahrzeug; // none: for every vehicle
    Reference<cFahrer, QString> fahrer;   // by the personnel number
    int art = 0;                          // as journeys and trips have it
    int kmgefahren = 0;
    QString kostenstelle;
    Strecke strecke;
    QString grund;

protected:
    template <class Record>
    void takeFrom(const Record &record, const QString &reason)
    {
        vorlagetext = grund = reason;
        fahrer = record.fahrer;
        art = record.art;
        kostenstelle = record.kostenstelle;
        strecke = record.strecke;
    }

    // Only the columns of the addresses and of the reason have other names.
    struct Columns {
        const char *startPlz, *startOrt, *startStrasse, *zielPlz, *zielOrt, *zielStrasse, *grund;
    };
    static std::vector<Field> commonFields(const Columns &columns);
    virtual const char *vorgabe() const = 0; // the column of the firm's defaults that may name it

    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
};
