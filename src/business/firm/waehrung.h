// A currency of a firm. `kurs` units of it are worth `faktor` units of the firm's standard currency.
#pragma once

#include "persistence/firmcache.h"
#include "persistence/lookup.h"

struct Referenzkurse;

class cWaehrung : public cMasterData {
public:
    using cMasterData::cMasterData;
    QString isoCode, name, zeichen;
    int faktor = 1;
    double kurs = 1;

    const FieldTable &fields() const override;

    // How many units of this currency one unit of the firm's standard currency is worth, by the reference
    // rates of that day or the last ones before it; the latest without a day. Nothing after a failure.
    struct Wechselkurs {
        QDate datum;
        std::optional<double> kurs; // nothing when there is no rate for one of the two
    };
    std::optional<Wechselkurs> GetExchangeRate(QDate day, ErrorList &errors) const;

    // For all currencies of the firm that are published, or only for those that have no rate yet.
    static bool UpdateRates(const iQueryContext &context, const Referenzkurse &rates, bool onlyMissing,
                            ErrorList &errors);

    // Keeps the latest rates as a file in the user's folder.
    bool LoadLatestRates(ErrorList &errors) const;

    static QString GetZeichen4ISO(const iQueryContext &context, const QString &isoCode);

protected:
    void NewSetBlank() override { m_copiedFaktor = 1; }
    void NewDuplicated(ErrorList &) override { m_copiedFaktor = faktor; }
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
    void checkDelete(Check &c) override;

private:
    QString standardCode() const;

    int m_copiedFaktor = 1; // a copy keeps the factor of the original
};

namespace mLookupAndFormat {

// Through the standard currency, which is also meant when there is no other target; not rounded.
double ConvertCurrency(double amount, const QString &standardCode, const cWaehrung &source,
                       const cWaehrung *target = nullptr);

} // namespace mLookupAndFormat
