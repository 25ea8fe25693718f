#include "business/users/benutzer.h"

#include "business/mail/smtpserver.h"
#include "core/json.h"
#include "core/password.h"
#include "core/session.h"
#include "database/apppreferences.h"
#include "persistence/childtable.h"
#include "persistence/textcolumn.h"

static constexpr std::pair<Right, const char16_t *> rightKeys[] = {
    {Right::Zugriff, u"zugriff"}, {Right::Drucken, u"drucken"},   {Right::Neu, u"neu"},
    {Right::Aendern, u"aendern"}, {Right::Loeschen, u"loeschen"},
};

using AreaRights = std::map<Access, Rights>;

// A line for each area: {"bereich":7,"zugriff":1,"drucken":0,...}
template <>
struct Column<AreaRights> : TextColumn<AreaRights> {
    static QString toText(const AreaRights &rights);
    static AreaRights fromText(const QString &text);
};

QString Column<AreaRights>::toText(const AreaRights &rights)
{
    QStringList lines;
    for (const auto &[area, granted] : rights) {
        Dictionary line;
        line.set(u"bereich"_s, int(area));
        for (const auto &[right, key] : rightKeys)
            line.set(QString::fromUtf16(key), int(granted.has(right)));
        lines << toJson(QVariant::fromValue(line));
    }
    return lines.join(u'\r');
}

AreaRights Column<AreaRights>::fromText(const QString &text)
{
    AreaRights rights;
    for (const QString &line : text.split(u'\r', Qt::SkipEmptyParts)) {
        const auto stored = objectFromJson(line);
        if (!stored)
            continue;
        Rights &granted = rights[Access(stored->value(u"bereich"_s).toInt())];
        for (const auto &[right, key] : rightKeys)
            granted.set(right, stored->value(QString::fromUtf16(key)).toInt() == 1);
    }
    return rights;
}

static const ChildTable<cBenutzerZugriff> &entries() // one for each firm
{
    using Z = cBenutzerZugriff;
    static const ChildTable<Z> table("BENUTZERZUGRIFF", {u"Benutzer_id"_s, u"Firma_id"_s},
                                     {child<&Z::status>("Status"), child<&Z::recht>("Zugriff")});
    return table;
}

bool cBenutzerZugriff::has(Access area, Right right) const
{
    if (status != Eingeschraenkt)
        return status == VollerZugriff;
    const auto granted = recht.find(area);
    return area == Access::FirmaOeffnen || (granted != recht.end() && granted->second.has(right));
}

const FieldTable &cBenutzer::fields() const
{
    static const FieldTable table("BENUTZER", "Benutzername",
                                  {
                                      field<&cBenutzer::benutzername>("Benutzername"),
                                      field<&cBenutzer::namenszeichen>("Namenszeichen"),
                                      field<&cBenutzer::geschlecht>("Geschlecht"),
                                      field<&cBenutzer::kennwort>("Kennwort"),
                                      field<&cBenutzer::funktion>("Funktion"),
                                      field<&cBenutzer::abteilung>("Abteilung"),
                                      field<&cBenutzer::kennwortLogin>("KennwortLogin"),
                                      field<&cBenutzer::telefon>("Telefon"),
                                      field<&cBenutzer::email>("Email"),
                                      field<&cBenutzer::signaturText>("SignaturText"),
                                      field<&cBenutzer::signaturBild>("SignaturBild", Heavy),
                                  },
                                  OfNobody);
    return table;
}

void cBenutzer::SetKennwort(const QString &password)
{
    kennwortLogin = !password.isEmpty();
    kennwort = kennwortLogin ? hashPassword(password) : QString();
}

bool cBenutzer::GrantAccess(ErrorList &errors, Access area, RowId firma, Right right) const
{
    const bool isSystem = isNew() && sameText(namenszeichen, u"sys"); // he has no row
    if (IsAdmin() || isSystem)
        return true;
    Rights ofFirm, global;
    for (const AccessArea &row : accessAreas()) {
        if (row.area == area) {
            ofFirm = row.ofFirm;
            global = row.global;
        }
    }
    if (!ofFirm.has(right) && !global.has(right))
        right = Right::Zugriff; // what can't be granted on its own goes with the access
    const RowId wanted = global.has(right) ? 0 : firma;
    for (const cBenutzerZugriff &entry : zugriff) {
        if (entry.firma_id == wanted && entry.status != cBenutzerZugriff::KeinZugriff)
            return entry.has(area, right);
    }
    return fail(errors, area == Access::FirmaOeffnen ? u"Zugriff nicht möglich: Firma öffnen."_s
                                                     : u"Zugriff nicht möglich."_s);
}

void cBenutzer::EnableAccessAll()
{
    for (cBenutzerZugriff &entry : zugriff) {
        entry.status = cBenutzerZugriff::VollerZugriff;
        entry.recht.clear();
    }
}

bool cBenutzer::LoadZugriff(ErrorList &errors)
{
    const Rows firms = GetDB().select(u"SELECT _rowid, Name FROM FIRMA ORDER BY Name, _rowid"_s);
    if (!firms.ok())
        return GetDB().addError(errors);
    std::vector<cBenutzerZugriff> all(1);
    QList<RowId> ids{0};
    for (const Rows::Row firm : firms) {
        ids << firm.value(0).toLongLong();
        all.push_back({.firma_id = ids.last(), .firma = firm.value(1).toString()});
    }
    QHash<RowId, std::vector<cBenutzerZugriff>> stored;
    if (!entries().loadMany(GetDB(), {GetRowID()}, ids, stored, errors))
        return false;
    for (cBenutzerZugriff &entry : all) {
        if (const auto found = stored.find(entry.firma_id); found != stored.end()) {
            entry.status = found->back().status; // the newer of two rows
            entry.recht = found->back().recht;
        }
    }
    zugriff = std::move(all);
    return true;
}

// Another person with the same rights.
void cBenutzer::NewDuplicated(ErrorList &)
{
    benutzername.clear();
    namenszeichen.clear();
    kennwort.clear();
    kennwortLogin = false;
}

void cBenutzer::check(Check &c)
{
    c.require(!benutzername.isEmpty(), u"Der Benutzername ist nicht vorhanden!"_s);
    c.require(!namenszeichen.isEmpty(), u"Das Zeichen ist nicht vorhanden!"_s);
    c.require(!sameText(benutzername, u"System") && !sameText(namenszeichen, u"sys"),
              u"'System' und 'sys' sind für den eingebauten Benutzer vorgesehen!"_s);
    // Whoever writes "Admin" would be another administrator.
    c.unique("Benutzername COLLATE NOCASE", benutzername,
             u"Der Benutzername ist nicht eindeutig (wird bereits verwendet)!"_s);
    c.unique("Namenszeichen COLLATE NOCASE", namenszeichen,
             u"Das Zeichen ist nicht eindeutig (wird bereits verwendet)!"_s);
    c.require(IsAdmin() || !sameText(c.changed("Namenszeichen", namenszeichen).toString(), u"admin"),
              u"Das Zeichen des Administrators kann nicht geändert werden!"_s);
}

// Other firms may have come since the entries were loaded, and theirs may be gone.
bool cBenutzer::NewSaveCascade(ErrorList &errors)
{
    if (!isWhole())
        return true;
    const QStringList firms = GetDB().select(u"SELECT 0 UNION ALL SELECT _rowid FROM FIRMA"_s).texts();
    for (const cBenutzerZugriff &entry : zugriff) {
        std::vector<cBenutzerZugriff> rows;
        if (firms.contains(QString::number(entry.firma_id)))
            rows.push_back(entry);
        if (!rows.empty() && entry.status != cBenutzerZugriff::Eingeschraenkt)
            rows.front().recht.clear();
        if (!entries().save(GetDB(), {GetRowID(), entry.firma_id}, rows, errors))
            return false;
    }
    return true;
}

void cBenutzer::checkDelete(Check &c)
{
    c.require(!IsAdmin(), u"Der Administrator kann nicht gelöscht werden!"_s);
    c.require(GetRowID() != Session::current().userId,
              u"Der aktuelle Benutzer kann nicht gelöscht werden!"_s);
}

bool cBenutzer::NewDeleteCascade(ErrorList &errors)
{
    for (const QString &sql :
         {u"DELETE FROM BENUTZERZUGRIFF WHERE Benutzer_id = ?"_s, u"DELETE FROM PREF WHERE User_ID = ?"_s}) {
        if (!GetDB().execute(sql, {GetRowID()}))
            return GetDB().addError(errors);
    }
    return cSMTPServer::ChangeToAdminUser(GetDB(), GetRowID(), errors);
}

std::vector<cBenutzer> cBenutzer::GetList(const iQueryContext &context, ErrorList &errors)
{
    return list<cBenutzer>(context, errors, {.order = u"Benutzername"_s});
}

RowId cBenutzer::GetValueRowID(const iQueryContext &context, const QString &name)
{
    const Rows rows = context.GetDB().select(
        u"SELECT _rowid FROM BENUTZER WHERE Benutzername = ?1 COLLATE NOCASE "
        "OR Namenszeichen = ?1 COLLATE NOCASE ORDER BY Benutzername <> ?1 COLLATE NOCASE LIMIT 1"_s,
        {name});
    return rows.isEmpty() ? 0 : rows.first().value(0).toLongLong();
}

cBenutzerSignatur cBenutzer::GetSignatur(const iQueryContext &context, RowId id)
{
    ErrorList errors;
    const auto user = byId<cBenutzer>(context, errors, id);
    if (!user)
        return {};
    return {user->benutzername, user->namenszeichen, user->email, user->telefon, user->signaturText};
}

cBenutzerSignatur cBenutzer::GetSignatur(const iQueryContext &context, const QString &name)
{
    return GetSignatur(context, GetValueRowID(context, name));
}

cMenuList mBenutzer::GetMenuListStatus()
{
    cMenuList menu;
    menu.AddRow(u"Kein Zugriff"_s, cBenutzerZugriff::KeinZugriff);
    menu.AddRow(u"Eingeschränkter Zugriff"_s, cBenutzerZugriff::Eingeschraenkt);
    menu.AddRow(u"Voller Zugriff"_s, cBenutzerZugriff::VollerZugriff);
    return menu;
}

static const QString systemKey = u"SystemKennwort"_s;

QString mBenutzer::SystemKennwort(const iQueryContext &context)
{
    return appPreference(context.GetDB(), systemKey);
}

bool mBenutzer::SetSystemKennwort(const iQueryContext &context, const QString &password, ErrorList &errors)
{
    Database &database = context.GetDB();
    Transaction transaction(database, errors);
    if (!transaction.isOpen())
        return false;
    const QString hash = password.isEmpty() ? QString() : hashPassword(password);
    return setAppPreference(database, systemKey, hash) ? transaction.commit() : database.addError(errors);
}
