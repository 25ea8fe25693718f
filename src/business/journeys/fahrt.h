// A journey of the logbook. Trips and the journey log name it by its vehicle and its number.
#pragma once

#include "business/journeys/strecke.h"
#include "persistence/lookup.h"
#include "persistence/reference.h"

class cFahrer;
class cFahrzeug;

// What is empty lets everything through.
struct Fahrtensuche {
    QList<RowId> fahrzeuge = {};
    QDate von = {}, bis = {}; // of the start; both are needed
    std::optional<int> art = {};
    std::optional<bool> gedruckt = {};
    QString fahrer = {}, startort = {}, zielort = {}, grund = {}, kostenstelle = {},
            notizen = {}; // contains it
    QString text = {};    // one of the texts contains it

    Selection selection() const; // without the text
};

class cFahrt : public cDatabaseTable {
public:
    enum Status {
        Erfasst,
        Entfernt,  // from the logbook; its row stays
        Geaendert, // after it was entered
        Protokoll, // an earlier version, in the journey log
    };
    enum Art { Privat = 1, Dienstlich, Arbeit };

    using cDatabaseTable::cDatabaseTable;
    RowId fahrt_id = 0; // the number, counted per vehicle; a new journey gets the next one, and keeps it
    int status = Erfasst;
    bool gedruckt = false;
    Reference<cFahrzeug, RowId> fahrzeug;
    Reference<cFahrer, QString> fahrer; // by the personnel number
    QString kennzeichen, fahrerName;    // as they were
    int art = 0;
    QString vorlagetext, kostenstelle;
    QDateTime datumvon, datumbis;
    int kmstandabfahrt = 0, kmstandankunft = 0;
    Strecke strecke;
    QString grundderfahrt, notizen;

    const FieldTable &fields() const override;

    static int FahrtArtGetInteger(QStringView text); // Dienstlich where it is no kind
    static QString FahrtArtGetString(int art);

    static std::optional<int> GetNewFahrtID(const iQueryContext &context, RowId fahrzeug);

    // Of journeys and of versions in the journey log: all of them, or none.
    static bool SetGedruckt(const iQueryContext &context,
                            const std::vector<std::shared_ptr<cFahrt>> &journeys, bool gedruckt,
                            ErrorList &errors);

protected:
    static std::vector<Field> commonFields();

    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    bool NewDeleteCascade(ErrorList &errors) override;
};
