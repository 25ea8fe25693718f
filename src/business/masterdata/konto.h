// An account of the firm's chart: receipt types, payment types and others. Receipts name theirs by its name,
// bookings by its row, with a copy of its number.
#pragma once

#include "persistence/firmcache.h"
#include "persistence/named.h"
#include "rules/belegarten.h"

struct Belegartwahl {
    QList<int> gruppen = {}; // empty: all
    int reiseArt = -1;       // 1: a trip within Austria has no receipt types for abroad
    bool alle = false;       // also those that are not available
};

struct Kontosuche {
    std::optional<int> typ = {};
    QString text = {}; // the number begins with it, or the name or remark contains it
    QString order = u"Nummer"_s;
};

class cKonto : public cMasterData, public Kontogruppe {
public:
    enum Typ { Belegart, Zahlungsart }; // others are kept as they are

    using cMasterData::cMasterData;
    bool onlySystem = false; // came with the system
    bool available = true;
    int typ = Belegart;
    int art = Keine; // the group
    QString bezeichnung;
    int nummer = 0;
    QString steuerSatz; // names a tax rate; "-" or empty for none
    QString bemerkung;

    const FieldTable &fields() const override;

    bool HasBuchung() const; // or it can't be found out

    // The groups whose receipt types a traveller may use: 0 an employee, 1 an entrepreneur, -1 the driver of
    // a journey. Empty for any other: all groups.
    static QList<int> GetKontoArt(int reisender);

    static std::vector<cKonto> BelegartGetList(const iQueryContext &context, ErrorList &errors,
                                               const Belegartwahl &options = {});
    // Shown under their short names, with the stored name as the tag.
    static cMenuList BelegartGetMenuList(const iQueryContext &context, ErrorList &errors,
                                         const Belegartwahl &options = {});
    static std::vector<cKonto> ZahlungsArtGetList(const iQueryContext &context, ErrorList &errors,
                                                  bool alle = false); // also those that are not available
    static cMenuList ZahlungsartGetMenuList(const iQueryContext &context, ErrorList &errors);

    static bool CreateNewKonto(const iQueryContext &context, const QString &name, Typ typ, int gruppe,
                               ErrorList &errors);

    static std::vector<cKonto> GetList(const iQueryContext &context, ErrorList &errors,
                                       const Kontosuche &search = {});

protected:
    void check(Check &c) override;
    bool NewUpdateCascade(ErrorList &errors) override;
    void checkDelete(Check &c) override;

private:
    bool isNameUnused(Check &c, const QString &name) const;
};

// All accounts of a firm, read once: ofFirm<Konten>(context, errors).
class Konten : public Named<cKonto> {
public:
    Konten(const iQueryContext &context, ErrorList &errors);

    bool BelegartExists(const QString &name, int reisender) const;
    bool ZahlungsartExists(const QString &name) const;

    // The only account of that name, of any kind; else nothing, group 0 and the tax rate "-".
    const cKonto *GetObjectViaName(const QString &name) const { return only(name); }
    int GetGruppeViaName(const QString &name) const;
    QString GetValueSteuersatz(const QString &name) const;
    QString GetSteuersatzForBelegart(const QString &name) const; // or empty

    // What a receipt's type is shown as.
    QString BelegartGetName(const QString &belegart) const;
    QString BelegGetName(const QString &belegart, int art) const; // with its kind of ticket, or as that

private:
    const cKonto *ofTyp(const QString &name, cKonto::Typ typ) const;

    Country m_belegarten = Country::None;
};

namespace mLookupAndFormat {

QString FormatKontoNummer(int nummer); // with as many digits as the user wants to see
QString FormatKontoNummer(int nummer, int digits);

} // namespace mLookupAndFormat
