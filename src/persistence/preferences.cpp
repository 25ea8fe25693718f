#include "persistence/preferences.h"

#include "core/datetime.h"
#include "core/log.h"
#include "core/session.h"
#include "core/userpreferences.h"
#include "database/context.h"
#include "database/transaction.h"

#include <map>

namespace {

constexpr RowId ofDatabase = -1; // in place of a user
const QString reserved = u"Name LIKE 'PLIST\\_API%' ESCAPE '\\'"_s;

using Entries = std::map<QString, std::pair<QString, QString>>; // type and text by key

Entries entriesOf(const cPropertyList &list)
{
    Entries entries;
    for (const auto &[key, value] : list.propertys) {
        const TypedText typed = toTypedText(value);
        if (!key.isEmpty() && !typed.type.isEmpty())
            entries[key] = {typed.type, typed.text};
    }
    return entries;
}

// The lists of one user, or those of the database.
class StoredLists {
public:
    explicit StoredLists(PropertyLists &lists) : m_lists(lists) {}

    void load(RowId owner)
    {
        startEmpty(owner);
        m_state = Unknown;
        const Rows rows = iQueryContext().GetDB().select(
            u"SELECT Kind, Name, Type, Value FROM PREF WHERE User_ID = ? AND NOT %1 ORDER BY Kind COLLATE NOCASE, _rowid"_s
                .arg(reserved),
            {owner});
        if (!rows.ok())
            return systemLog(
                LogWarning,
                u"Die Einstellungen konnten nicht geladen werden und werden deshalb nicht gesichert."_s);
        for (const Rows::Row row : rows) {
            const QString name = row.value(0).toString();
            const QVariant value = fromTypedText({row.value(2).toString(), row.value(3).toString()});
            if (name.isEmpty() || !value.isValid())
                continue;
            if (m_lists.empty() || !sameText(m_lists.back()->name, name))
                m_lists.push_back(std::make_shared<cPropertyList>(name, owner == ofDatabase));
            m_lists.back()->SetVariant(row.value(1).toString(), value);
        }
        remember();
    }

    void startEmpty(RowId owner)
    {
        m_owner = owner;
        m_lists.clear();
        m_stored.clear();
        m_state = Replaced;
    }

    bool save(ErrorList &errors)
    {
        if (m_state == Unknown || !Session::current().business)
            return true;
        std::vector<const cPropertyList *> changed;
        std::map<QString, Entries> gone = m_stored;
        for (const auto &list : m_lists) {
            const Entries entries = entriesOf(*list);
            const auto stored = gone.extract(list->name);
            if (stored ? stored.mapped() != entries : !entries.empty())
                changed.push_back(list.get());
        }
        if (changed.empty() && gone.empty() && m_state == Known)
            return true;

        Database &database = iQueryContext().GetDB();
        Transaction transaction(database, errors);
        if (!transaction.isOpen())
            return fail(errors, u"Transaktion konnte nicht gestartet werden."_s);
        if (m_state == Replaced && !remove(database, errors))
            return false;
        for (const auto &[name, entries] : gone) {
            if (!remove(database, errors, name))
                return false;
        }
        for (const cPropertyList *list : changed) {
            if (!remove(database, errors, list->name) || !insert(database, errors, *list))
                return false;
        }
        if (!transaction.commit())
            return false;
        remember();
        return true;
    }

private:
    enum State {
        Unknown,  // what is stored could not be read, or was not yet
        Known,    // m_stored
        Replaced, // with the next save, whatever it is
    };

    void remember()
    {
        m_stored.clear();
        for (const auto &list : m_lists)
            m_stored[list->name] = entriesOf(*list);
        m_state = Known;
    }

    bool remove(Database &database, ErrorList &errors, const QString &name = {})
    {
        const QString sql = u"DELETE FROM PREF WHERE User_ID = ? AND NOT "_s + reserved;
        return (name.isEmpty()
                    ? database.execute(sql, {m_owner})
                    : database.execute(sql + u" AND Kind = ? COLLATE NOCASE"_s, {m_owner, name})) ||
               database.addError(errors);
    }

    bool insert(Database &database, ErrorList &errors, const cPropertyList &list)
    {
        const QDateTime now = mDateTime::GetCurrentDateTime();
        for (const auto &[key, typed] : entriesOf(list)) {
            if (!database.execute(
                    u"INSERT INTO PREF (_timestamp, _version, Kind, User_ID, Name, Type, Value) "
                    "VALUES (?, 1, ?, ?, ?, ?, ?)"_s,
                    {now, list.name, m_owner, key, typed.first, typed.second}))
                return database.addError(errors);
        }
        return true;
    }

    PropertyLists &m_lists;
    State m_state = Unknown;
    RowId m_owner = 0;
    std::map<QString, Entries> m_stored; // as last read or written
};

StoredLists &globalLists()
{
    static StoredLists lists(globalPref());
    return lists;
}

StoredLists &userLists()
{
    static StoredLists lists(userPref());
    return lists;
}

void saveAndShow(StoredLists &lists)
{
    ErrorList errors;
    if (!lists.save(errors))
        Session::current().showErrors(errors);
}

bool deleteSettings(const QString &condition, const QVariantList &values, ErrorList &errors)
{
    SaveGlobalPreferences();
    SaveUserPreferences();
    Database &database = iQueryContext().GetDB();
    bool deleted = false;
    if (Transaction transaction(database, errors); transaction.isOpen())
        deleted = (database.execute(u"DELETE FROM PREF WHERE "_s + condition, values) ||
                   database.addError(errors)) &&
                  transaction.commit();
    else
        fail(errors, u"Transaktion konnte nicht gestartet werden."_s);
    LoadGlobalPreferences();
    LoadUserPreferences();
    return deleted;
}

} // namespace

void LoadGlobalPreferences()
{
    globalLists().load(ofDatabase);
}

void LoadUserPreferences(bool withoutStored)
{
    const RowId user = Session::current().userId;
    if (!withoutStored)
        return userLists().load(user);
    userLists().startEmpty(user);
    diagnostic(u"Ohne pList_cApp-prefs"_s);
}

void SaveGlobalPreferences()
{
    saveAndShow(globalLists());
}

void SaveUserPreferences()
{
    saveAndShow(userLists());
}

bool cBLFunctions::PrefsDeleteUser(RowId user, ErrorList &errors)
{
    return user == everybody ? deleteSettings(u"NOT "_s + reserved, {}, errors)
                             : deleteSettings(u"User_ID = ?"_s, {user}, errors);
}

bool cBLFunctions::PrefsResetWarnings(ErrorList &errors)
{
    return deleteSettings(u"Name LIKE 'Warning%'"_s, {}, errors);
}
