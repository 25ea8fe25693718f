// A firm. Every row of the other tables that has a Firma_id belongs to one.
#pragma once

#include "core/color.h"
#include "core/datetime.h"
#include "persistence/firmcache.h"
#include "persistence/lookup.h"
#include "persistence/textcolumn.h"

class Progress;

template <>
struct Column<cColor> : TextColumn<cColor> {
    static QString toText(const cColor &color) { return color.ToString(); }
    static cColor fromText(const QString &text)
    {
        cColor color;
        color.Load(text);
        return color;
    }
};

class cFirma : public cMasterData {
public:
    using cMasterData::cMasterData;

    QString name, zusatz, geschaeftsfuehrer;
    QString strasse, plz, ort;
    QString telefon, telefax, email, internet;
    QString registerGericht, registerNummer;
    QString bankKonto, bankBlz, bankIBAN, bankBIC, bankName;
    bool ustPflicht = true;
    QString ustIDNummer;
    cColor farbe;
    QString faLand, faBundesland; // of the tax office; the country decides which rules hold
    QString kontenplan;
    int kontenplanID = 4;
    QDate wjBegin = mDateTime::GetCurrentDate(); // of the first business year
    QString waehrung;                            // ISO code of the standard currency

    const FieldTable &fields() const override;
    iQueryContext CreateQuery() const { return context().withFirma(GetRowID()); }

    bool SetKontenplan(const QString &name, int id, ErrorList &errors);

    // By name; only those of a country unless it is empty.
    static std::vector<cFirma> GetList(const iQueryContext &context, ErrorList &errors,
                                       const QString &land = {});
    static QList<RowId> GetListRowID(const iQueryContext &context, ErrorList &errors,
                                     const QString &land = {});
    // The firms that master data can be taken from: all but the one with the name, and of the same country
    // when one is given that says something.
    static std::vector<cFirma> GetListVorhandene(const iQueryContext &context, ErrorList &errors,
                                                 const QString &name, const std::optional<QString> &land);

    // Of the context's own firm for 0; empty when there is no such firm.
    static QString GetLand(const iQueryContext &context, RowId id = 0);
    // When the first business year began; without one this year.
    static QDate GetDateErstesGJahr(const iQueryContext &context, RowId id);

protected:
    void NewSetBlank() override { wjBegin = mDateTime::GetCurrentDate(); }
    bool NewLoadCascade(ErrorList &errors) override;
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
    bool NewInsertCascade(ErrorList &errors) override;
    void checkDelete(Check &c) override;
    bool NewDeleteCascade(ErrorList &errors) override { return deleteContent(errors); }

private:
    bool deleteContent(ErrorList &errors) const;
    bool deleteRows(const QString &table, Progress &progress, ErrorList &errors) const;
};

namespace mLookupAndFormat {
QString FormatKontenplanName(int id, const QString &name); // some charts have a fixed name
}
