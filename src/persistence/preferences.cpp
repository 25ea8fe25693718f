#include "persistence/preferences.h"

#include "core/datetime.h"
#include "core/log.h"
#include "core/session.h"
#include "database/context.h"
#include "database/transaction.h"

#include <algorithm>
#include <map>

namespace {

constexpr RowId ofDatabase = -1; // in place of a user
const QString reserved = u"Name LIKE 'PLIST\\_API%' ESCAPE '\\'"_s;

RowId ownerOf(bool global)
{
    return global ? ofDatabase : Session::current().userId;
}

bool failureIsKnown = false; // to the user, until settings are saved again: quitting saves them several times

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

// The lists of who is logged in, or those of the database.
class StoredLists {
public:
    StoredLists(PropertyLists &lists, bool global) : m_lists(lists), m_global(global) {}

    void load()
    {
        const PropertyLists held = m_lists;
        startEmpty();
        m_state = Unknown;
        auto stored = cBLFunctions::PrefsGetList(iQueryContext(), m_global);
        if (!stored)
            return systemLog(
                LogWarning,
                u"Die Einstellungen konnten nicht geladen werden und werden deshalb nicht gesichert."_s);
        m_lists = std::move(*stored);
        keepObjects(held);
        remember();
    }

    void startEmpty()
    {
        m_owner = ownerOf(m_global);
        m_lists.clear();
        m_known.clear();
        m_state = Replaced;
    }

    bool save(ErrorList &errors)
    {
        const bool isOwn = m_owner == ownerOf(m_global) && (m_global || Session::current().isLoggedIn());
        if (m_state == Unknown || !isOwn || !Session::current().business || !hasChanged())
            return true;
        const iQueryContext context;
        Transaction transaction(context.GetDB(), errors);
        if (!transaction.isOpen())
            return fail(errors, u"Transaktion konnte nicht gestartet werden."_s);
        const auto lists = m_state == Replaced ? m_lists : merged(context);
        if (!lists)
            return context.GetDB().addError(errors);
        if (!cBLFunctions::PrefsSetList(context, *lists, errors) || !transaction.commit())
            return false;
        remember();
        failureIsKnown = false;
        return true;
    }

private:
    enum State {
        Unknown,  // what is stored could not be read, or was not yet
        Known,    // m_known
        Replaced, // with the next save, whatever it is
    };

    // Open windows go on writing into the lists that they hold.
    void keepObjects(const PropertyLists &held)
    {
        for (auto &list : m_lists) {
            if (const auto same = findList(held, list->name)) {
                same->propertys = list->propertys;
                list = same;
            }
        }
    }

    void remember()
    {
        m_known.clear();
        for (const auto &list : m_lists)
            m_known[list->name] = entriesOf(*list);
        m_state = Known;
    }

    Entries known(const QString &name) const
    {
        const auto known = m_known.find(name);
        return known == m_known.end() ? Entries() : known->second;
    }

    bool isChanged(const cPropertyList &list) const { return entriesOf(list) != known(list.name); }
    bool isGone(const QString &name) const { return m_known.contains(name) && !findList(m_lists, name); }

    bool hasChanged() const
    {
        return m_state == Replaced ||
               std::ranges::any_of(m_lists, [this](const auto &list) { return isChanged(*list); }) ||
               std::ranges::any_of(m_known, [this](const auto &known) { return isGone(known.first); });
    }

    void putChanges(const cPropertyList &own, cPropertyList &stored) const
    {
        const Entries before = known(own.name), now = entriesOf(own);
        for (const auto &[key, entry] : before) {
            if (!now.contains(key))
                stored.Clear(key);
        }
        for (const auto &[key, entry] : now) {
            const auto old = before.find(key);
            if (old == before.end() || old->second != entry)
                stored.SetVariant(key, own.Value(key));
        }
    }

    // As they are stored now, for others may have set something meanwhile, with what was changed here.
    std::optional<PropertyLists> merged(const iQueryContext &context) const
    {
        auto lists = cBLFunctions::PrefsGetList(context, m_global);
        if (!lists)
            return {};
        std::erase_if(*lists, [this](const auto &stored) { return isGone(stored->name); });
        for (const auto &own : m_lists) {
            if (!isChanged(*own))
                continue;
            if (!findList(*lists, own->name))
                lists->push_back(std::make_shared<cPropertyList>(own->name, m_global));
            putChanges(*own, *findList(*lists, own->name));
        }
        return lists;
    }

    PropertyLists &m_lists;
    const bool m_global;
    State m_state = Unknown;
    RowId m_owner = 0;
    std::map<QString, Entries> m_known; // as last read or written
};

StoredLists &globalLists()
{
    static StoredLists lists(globalPref(), true);
    return lists;
}

StoredLists &userLists()
{
    static StoredLists lists(userPref(), false);
    return lists;
}

bool saveAndShow(StoredLists &lists)
{
    ErrorList errors;
    if (lists.save(errors))
        return true;
    fail(errors, u"Die Einstellungen konnten nicht gesichert werden!"_s);
    if (!std::exchange(failureIsKnown, true))
        Session::current().showErrors(errors);
    cQJHelper::LogErrorToSystem(errors, LogWarning);
    return false;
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
    globalLists().load();
}

void LoadUserPreferences(bool withoutStored)
{
    if (!withoutStored)
        return userLists().load();
    userLists().startEmpty();
    pListUser(); // the next save replaces all that is stored by this one
    diagnostic(u"Ohne pList_cApp-prefs"_s);
}

bool SaveGlobalPreferences()
{
    return saveAndShow(globalLists());
}

void SaveUserPreferences()
{
    saveAndShow(userLists());
}

std::optional<PropertyLists> cBLFunctions::PrefsGetList(const iQueryContext &context, bool global)
{
    const Rows rows = context.GetDB().select(
        u"SELECT Kind, Name, Type, Value FROM PREF WHERE User_ID = ? AND NOT %1 ORDER BY Kind COLLATE NOCASE, _rowid"_s
            .arg(reserved),
        {ownerOf(global)});
    if (!rows.ok())
        return {};
    PropertyLists lists;
    for (const Rows::Row row : rows) {
        const QString name = row.value(0).toString();
        const QVariant value = fromTypedText({row.value(2).toString(), row.value(3).toString()});
        if (name.isEmpty() || !value.isValid())
            continue;
        if (lists.empty() || !sameText(lists.back()->name, name))
            lists.push_back(std::make_shared<cPropertyList>(name, global));
        lists.back()->SetVariant(row.value(1).toString(), value);
    }
    return lists;
}

bool cBLFunctions::PrefsSetList(const iQueryContext &context, const PropertyLists &lists, ErrorList &errors)
{
    if (lists.empty())
        return false;
    const bool global = lists.front()->globalScope;
    Database &database = context.GetDB();
    Transaction transaction(database, errors);
    if (!transaction.isOpen())
        return fail(errors, u"Transaktion konnte nicht gestartet werden."_s);
    const auto stored = PrefsGetList(context, global);
    if (!stored)
        return database.addError(errors);
    const auto stays = [&](const QString &name) {
        const auto before = findList(*stored, name), now = findList(lists, name);
        return before && now && entriesOf(*before) == entriesOf(*now);
    };
    for (const auto &list : *stored) {
        const QString sql = u"DELETE FROM PREF WHERE User_ID = ? AND Kind = ? COLLATE NOCASE AND NOT "_s;
        if (!stays(list->name) && !database.execute(sql + reserved, {ownerOf(global), list->name}))
            return database.addError(errors);
    }
    for (const auto &list : lists) {
        if (!stays(list->name) && !PrefsInsertPList(database, *list, errors))
            return false;
    }
    return transaction.commit();
}

bool cBLFunctions::PrefsInsertPList(Database &database, const cPropertyList &list, ErrorList &errors)
{
    if (list.name.isEmpty())
        return fail(errors, u"PList ist ungültig."_s);
    const QDateTime now = mDateTime::GetCurrentDateTime();
    for (const auto &[key, typed] : entriesOf(list)) {
        if (!database.execute(u"INSERT INTO PREF (_timestamp, _version, Kind, User_ID, Name, Type, Value) "
                              "VALUES (?, 1, ?, ?, ?, ?, ?)"_s,
                              {now, list.name, ownerOf(list.globalScope), key, typed.first, typed.second}))
            return fail(errors, database.errorMessage());
    }
    return true;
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
