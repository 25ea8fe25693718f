// A country abroad. Flat rates and trips name it by its number within the firm, the days of trips by its
// name.
#pragma once

#include "persistence/firmcache.h"
#include "persistence/lookup.h"

// What is empty lets everything through.
struct Landsuche {
    std::optional<bool> aktiv = {};
    QDate von = {}, bis = {}; // valid on one of these days; both are needed
    std::optional<int> gruppe = {};
    QString name = {}, isoCode = {}; // contains it
    QString text = {};               // the name or the code contains it
    QStringList ohne = {};           // none of these names

    Selection selection() const;
};

// What several countries get at once.
struct cLandStapelBearbeiten {
    std::optional<QString> isoCode = {};
    std::optional<int> gruppe = {};
    std::optional<QDate> gueltigAb = {}, gueltigBis = {};
    std::optional<bool> status = {};
};

class cLand : public cMasterData {
public:
    using cMasterData::cMasterData;
    RowId land_id = 0; // the number; a new country gets the next one, and keeps it
    QString name;
    int gruppe = 0; // the continent
    QString isoCode;
    bool status = true; // offered for new entries
    QDate gueltigAb, gueltigBis;

    const FieldTable &fields() const override;

    bool BatchChange(ErrorList &errors, const cLandStapelBearbeiten &change);

    static RowId GetLandID(const iQueryContext &context, ErrorList &errors, const QString &name); // else 0
    static QString GetNameViaLandID(const iQueryContext &context, ErrorList &errors, RowId landId);

    // By name.
    static std::vector<cLand> GetList(const iQueryContext &context, ErrorList &errors,
                                      const Landsuche &search = {});
    static cMenuList GetMenuList(const iQueryContext &context, ErrorList &errors,
                                 const Landsuche &search = {}); // with their numbers

    static cMenuList GruppeGetMenulist();
    static int GetGruppe(const QString &name); // as filters name it; -1 for any other text

protected:
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
    bool NewUpdateCascade(ErrorList &errors) override;
    void checkDelete(Check &c) override;
    bool NewDeleteCascade(ErrorList &errors) override;

private:
    void checkIsoCode(Check &c) const;

    QString m_storedName; // while it is being saved
};
