// A vehicle. Journeys, trips and templates name it by its number, which it never changes.
#pragma once

#include "persistence/conditions.h"
#include "persistence/firmcache.h"

#include <QIcon>

// What several vehicles get at once.
struct cFahrzeugStapelBearbeiten {
    std::optional<int> art = {}, status = {};
    std::optional<bool> historisch = {};
    std::optional<QDate> uebernahmeFirma = {}, abgangFirma = {}, letzterTuev = {}, tuev = {};
};

class cFahrzeug : public cMasterData {
public:
    enum Status { Privat, Dienst };

    using cMasterData::cMasterData;
    RowId fahrzeug_id = 0; // the number, unique over all firms; a new vehicle gets the next one
    QString kennzeichen;
    QString fahrgestell; // the chassis number
    int art = 1;
    int status = Dienst;
    int anfangkmstand = 0; // where the logbook starts
    QString typ, typengenehmigung, kraftstoff;
    QString brief; // the number of the registration document
    double leistung = 0;
    int hubraum = 0;
    double reifendruck = 0, gesamtgewicht = 0, nutzlast = 0;
    bool historisch = false; // no longer in use
    QDate erstzulassung, uebernahmeFirma, abgangFirma;
    QDate tuev, letzterTuev; // the next inspection and the last one
    QString notizen;

    const FieldTable &fields() const override;
    RowId key() const { return fahrzeug_id; } // for a Reference

    // Whether it may be saved although another firm has the same vehicle.
    bool NewConfirmSave(ErrorList &errors) override;

    QString GetBezeichnung() const; // "ZH 1, Panda (historisch)"
    bool HasFahrten() const;        // in the logbook; yes, when that can't be found out
    // Says what is deleted with the vehicle, and names the kinds: "Fahrten", "Reisen".
    bool IsFahrzeugInUse(ErrorList &errors, QStringList &uses) const;

    bool BatchChange(ErrorList &errors, const cFahrzeugStapelBearbeiten &change);
    bool SetKmAnfang(int kmStand, ErrorList &errors);
    // For a journey that names a vehicle which there isn't yet, within its transaction.
    static bool CreateNew(const iQueryContext &context, cFahrzeug &vehicle, ErrorList &errors);

    static QString GetArt(int art);
    static cMenuList ArtGetMenuList();
    static QString GetPrefixFahrzeugArt(int status); // "D" or "P"
    static QIcon GetIconFahrzeugArt(int status);

    static const Conditions &conditions();
    static std::vector<cFahrzeug> GetList(const iQueryContext &context, ErrorList &errors,
                                          const Dictionary &search = {});
    static cMenuList GetMenuList(const iQueryContext &context, ErrorList &errors, bool offerAll = false,
                                 const Dictionary &search = {});
    static QStringList GetListKennzeichen(const iQueryContext &context, ErrorList &errors); // in use
    // What was entered before.
    static cMenuList TypGetMenuList(const iQueryContext &context, ErrorList &errors);
    static cMenuList KraftstoffartGetMenuList(const iQueryContext &context, ErrorList &errors);

    static std::shared_ptr<cFahrzeug> GetObject(const iQueryContext &context, ErrorList &errors,
                                                RowId number);
    // Of the vehicles in use; nothing when several have the plate.
    static std::shared_ptr<cFahrzeug> GetObjectViaKennzeichen(const iQueryContext &context, ErrorList &errors,
                                                              const QString &kennzeichen);
    static RowId GetValueRowIDViaKennzeichen(const iQueryContext &context, ErrorList &errors,
                                             const QString &kennzeichen); // of the first one in use, else 0
    static bool KennzeichenExists(const iQueryContext &context, const QString &kennzeichen); // in use
    // The firm has it already: the same plate, chassis number, start of the logbook and state of use.
    static bool Exist(const iQueryContext &context, const cFahrzeug &vehicle);

    // Those whose inspection is due on the day or was before.
    static std::vector<cFahrzeug> GetListTuev(const iQueryContext &context, ErrorList &errors, QDate day);
    static int GetTODOAnzahlTuev(const iQueryContext &context); // today

protected:
    void NewDuplicated(ErrorList &) override { fahrzeug_id = 0; }
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
    bool NewDeleteCascade(ErrorList &errors) override;

private:
    bool isNamed(const QString &table, const QString &condition = u"1"_s) const;
};
