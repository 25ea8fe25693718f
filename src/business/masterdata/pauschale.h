// A flat rate of a firm: what a kilometre, a meal or a night is worth, in one country and through the years.
// pauschalen.h finds the one that counts.
#pragma once

#include "business/masterdata/pauschalsatz.h"
#include "persistence/firmcache.h"
#include "persistence/lookup.h"
#include "rules/pauschalarten.h"

// What is empty lets everything through.
struct Pauschalensuche {
    int art = 0;
    RowId ausland = 0;                    // the number of a country; only for rates abroad
    QString name = {}, beschreibung = {}; // contains it
    QString text = {};                    // the name, the description or the unit contains it
};

class cPauschale : public cMasterData, public Pauschalart {
public:
    using cMasterData::cMasterData;
    bool onlySystem = false;           // came with the system
    Country inland_id = Country::None; // whose rules it belongs to
    RowId ausland_id = 0;              // the country abroad; follows from its name
    QString auslandName;
    int pauschaleArt = 0;
    int pauschaleTyp = 0; // within the kind
    QString name, beschreibung;
    cPauschalSaetze pauschaleSatz;
    QString einheit;

    const FieldTable &fields() const override;

    // Those of the firm's home country, by kind, country and type.
    static Selection selection(const iQueryContext &context, const Pauschalensuche &search);
    static std::vector<cPauschale> GetList(const iQueryContext &context, ErrorList &errors,
                                           const Pauschalensuche &search = {});

    std::optional<double> GetPSatzFromDate(QDate day) const { return pauschaleSatz.GetPSatzFromDate(day); }

    // What this reduction takes off a meal on that day; nothing when one of the two has no rate for it.
    std::optional<double> KuerzungGetBetrag(const cPauschale &verpflegung, QDate day) const;

    using Pauschalart::ArtGetMenuList;
    static cMenuList ArtGetMenuList(const iQueryContext &context); // none where trips are not settled
    static cMenuList AuslandGetMenuList(const iQueryContext &context, ErrorList &errors);
    static QString GetEinheit(int art, const QString &waehrung); // of new ones: what their rates are in

    // Whether trips have such days that one of them may pay for, abroad in its country. Yes, when that can't
    // be found out.
    static bool IsPauschaleInUse(const iQueryContext &context, const std::vector<cPauschale> &rates,
                                 QDate from = {1, 1, 1}, QDate before = {9999, 12, 31});

protected:
    bool NewLoadCascade(ErrorList &errors) override;
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
    void checkDelete(Check &c) override;
    bool NewDeleteCascade(ErrorList &errors) override;

private:
    bool m_deletesCountry = false;
};
