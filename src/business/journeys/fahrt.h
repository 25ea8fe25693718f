// A journey of the logbook. Trips and the journey log name it by its vehicle and its number.
//
// The journeys of a vehicle form a chain: each departs at the reading at which the one before arrived. Every
// correction of a stored journey leaves its earlier version in the log; see fahrtprotokoll.h. Once it was
// printed, it can't be changed.
#pragma once

#include "business/journeys/stapelbearbeiten.h"
#include "business/receipts/beleg.h"
#include "core/detail.h"
#include "persistence/conditions.h"
#include "persistence/listrow.h"
#include "persistence/reference.h"

#include <span>

class cFahrzeug;
class Progress;

// What several journeys get at once.
struct cFahrtStapelBearbeiten : StapelBearbeiten {
    std::optional<int> art; // journeys of a trip keep theirs
};

// A journey as it stands on paper.
struct GedruckteFahrt {
    RowId id = 0;
    int version = 0;
    QString kennzeichen;
    QDate tag;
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
    QDateTime datumvon, datumbis; // at 00:00 both, when no times were entered
    int kmstandabfahrt = 0, kmstandankunft = 0;
    Strecke strecke;
    QString grundderfahrt, notizen;

    Belege belege;            // loaded and saved with the journey, but not with a list
    QList<RowId> deleteBeleg; // stored receipts that no longer belong to it

    // Come with an imported journey. They are stored before it, unless the firm has them already.
    std::shared_ptr<cFahrzeug> createFahrzeug;
    std::shared_ptr<cFahrer> createFahrer;
    QDateTime logDatum; // when an imported journey was changed last

    bool updateKmStandFahrzeug = false; // the last save set where the logbook of the vehicle starts

    const FieldTable &fields() const override;
    int GetKmGefahren() const { return kmstandankunft - kmstandabfahrt; }
    bool HasUhrzeiten() const;

    bool NewConfirmSave(ErrorList &errors) override;
    bool StoreFiles(ErrorList &errors) override;
    bool BatchChange(ErrorList &errors, const cFahrtStapelBearbeiten &change);
    // Takes the last journey of the chain out of the logbook, with its receipts. The log still shows it.
    bool Entfernen(ErrorList &errors);
    // Several, in any order: all of them, or none. Each is a step; no error when the user stopped.
    static bool Entfernen(const iQueryContext &context, const QList<RowId> &journeys, Progress &progress,
                          ErrorList &errors);

    // Of journeys and of versions in the journey log: all of them, or none.
    static bool SetGedruckt(const iQueryContext &context,
                            const std::vector<std::shared_ptr<cFahrt>> &journeys, bool gedruckt,
                            ErrorList &errors);
    // Marks those that are still as they were printed. Answers the others, which somebody has changed or
    // removed since; nothing when no journey was marked because of an error.
    static std::optional<std::vector<GedruckteFahrt>>
    CloseGedruckte(const iQueryContext &context, std::span<const GedruckteFahrt> printed, ErrorList &errors);

    // The trip that it belongs to.
    bool IsFahrtInUse() const;      // or that can't be found out
    QString GetReiseNummer() const; // "-" when the trip has none

    // By vehicles, without receipts.
    static std::vector<cFahrt> GetList(const iQueryContext &context, ErrorList &errors,
                                       const Dictionary &search = {});
    static const Conditions &conditions();
    static QString inLogbook() { return u"Status IN (0, 2)"_s; } // and not removed

    // The chain of a vehicle, in fahrt_kette.cpp. The journeys come without receipts.
    using Fahrt = std::shared_ptr<cFahrt>;
    static Fahrt GetErsteFahrt(const iQueryContext &context, ErrorList &errors, RowId fahrzeug);
    static Fahrt GetLetzteFahrt(const iQueryContext &context, ErrorList &errors, RowId fahrzeug);
    static Fahrt GetVorletzteFahrt(const iQueryContext &context, ErrorList &errors, RowId fahrzeug);
    // The one that arrived, or departed, at this reading; nothing when several did.
    static Fahrt GetPreviousFahrt(const iQueryContext &context, ErrorList &errors, RowId fahrzeug,
                                  int kmStand);
    static Fahrt GetNextFahrt(const iQueryContext &context, ErrorList &errors, RowId fahrzeug, int kmStand);
    bool IsErsteFahrt() const;
    bool IsLetzteFahrt() const;
    // Whether these are all behind some journey of each vehicle, and none was printed: only such ones can be
    // removed from the logbook.
    static bool SindLetzteFahrten(const iQueryContext &context, const std::vector<RowId> &journeys);

    static std::optional<int> GetNewFahrtID(const iQueryContext &context, RowId fahrzeug);
    // When the vehicle arrived last, removed journeys included.
    static QDateTime GetLastDateFahrt(const iQueryContext &context, RowId fahrzeug);

    // Its texts, in fahrt_texte.cpp.
    Details GetDetailInfo() const;
    static std::optional<int> FahrtArtFind(QStringView text);
    static int FahrtArtGetInteger(QStringView text); // Dienstlich where it is no kind
    static QString FahrtArtGetString(int art);
    static cMenuList FahrtArtGetMenuList();
    static QString GetPrefixFahrtArt(int art); // "P", "D" or "A"
    static QIcon GetIconFahrtArt(int art);     // none for any other

protected:
    static std::vector<Field> commonFields();

    void NewSetBlank() override;
    bool NewLoadCascade(ErrorList &errors) override;
    void NewDuplicated(ErrorList &errors) override;
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
    bool NewSetFields(ErrorList &errors) override;
    QDateTime insertedAt() const override
    {
        return logDatum.isValid() ? logDatum : cDatabaseTable::insertedAt();
    }
    QDateTime updatedAt() const override
    {
        return m_keepsTime ? GetTimestamp() : cDatabaseTable::updatedAt();
    }
    bool NewSaveCascade(ErrorList &errors) override;
    void checkDelete(Check &c) override;
    bool NewDeleteCascade(ErrorList &errors) override;

private:
    void checkEingaben(Check &c) const;
    void checkZeitraum(Check &c, const cFahrt *previous, const cFahrt *next) const;
    void checkKilometer(Check &c, const cFahrt *previous, const cFahrt *next);
    void checkBelege(Check &c) const;
    bool findNamed(ErrorList &errors);
    bool createNamed(ErrorList &errors);
    void takeNamed();

    std::shared_ptr<const cFahrt> m_stored; // its row as the running save found it
    bool m_keepsTime = false;               // that save changes nothing that the log tells
};

// What lists show beside a journey.
struct FahrtZeile : ListRow<cFahrt> {
    using ListRow::ListRow;
    int kilometer = 0;
    bool luecke = false;     // it doesn't depart where another one arrived, though it isn't the first
    bool historisch = false; // the vehicle
    QString matchcode;       // of the driver
    RowId reise_id = 0;
    QString reiseNr; // "-" when the trip has none
    double belegsumme = 0;

    const FieldTable &fields() const override;
};

QStringList reisenVon(const std::vector<FahrtZeile> &journeys); // their numbers, each once
