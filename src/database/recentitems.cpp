#include "database/recentitems.h"

#include "core/datetime.h"
#include "core/files.h"
#include "core/keychain.h"
#include "core/savedlocation.h"
#include "core/session.h"
#include "core/text.h"
#include "database/localfiles.h"
#include "database/opendatabase.h"
#include "database/server.h"
#include "database/transaction.h"

#include <QFileInfo>
#include <algorithm>

static const QString serverPasswords = u"Reisekosten_Server"_s;

namespace mOpenDatabase {

QList<cRecentItem> recentItemLocal, recentItemRemote;

static QString typeText(RecentItemType type)
{
    return type == RecentItemType::Local ? u"Local"_s : u"Remote"_s;
}

QList<cRecentItem> GetRecentItems(RecentItemType type)
{
    QList<cRecentItem> items;
    if (!dbRecentItems())
        return items;
    const Rows rows =
        dbRecentItems()->select(u"SELECT name, id, lastopen, abspath, saveinfo, connectioninfo FROM ITEM1 "
                                "WHERE type = ? ORDER BY lastopen DESC"_s,
                                {typeText(type)});
    for (const Rows::Row row : rows) {
        items << cRecentItem{
            .type = type,
            .name = row.text(u"name"_s),
            .id = row.text(u"id"_s),
            .lastOpened = mString::ConvertSQLStringToDateTime(row.text(u"lastopen"_s)),
            .absPath = row.text(u"abspath"_s),
            .saveInfo = row.value(u"saveinfo"_s).toByteArray(),
            .connectionInfo = row.text(u"connectioninfo"_s),
        };
    }
    return items;
}

static QDateTime listsRead;

void ReadRecentItems()
{
    listsRead = mDateTime::GetCurrentDateTime();
    recentItemLocal = GetRecentItems(RecentItemType::Local);
    recentItemRemote = GetRecentItems(RecentItemType::Remote);
}

std::optional<cRecentItem> GetNewestRecentItem()
{
    if (recentItemLocal.isEmpty() && recentItemRemote.isEmpty())
        return {};
    if (recentItemRemote.isEmpty())
        return recentItemLocal.first();
    if (recentItemLocal.isEmpty() || recentItemLocal.first().lastOpened < recentItemRemote.first().lastOpened)
        return recentItemRemote.first();
    return recentItemLocal.first();
}

static std::shared_ptr<Database> openRecentFile(const cRecentItem &item, ErrorList &errors)
{
    const QString path = mFileSystem::FromSaveInfo(item.saveInfo);
    if (!path.isEmpty())
        return Open_Database_Local(path, errors);
    fail(errors, item.name.isEmpty() ? u"Die ausgewählte Datei ist nicht vorhanden!"_s
                                     : u"Die Datei '%1' ist nicht vorhanden!"_s.arg(item.name));
    return {};
}

static std::shared_ptr<Database> openRecentServer(const cRecentItem &item, ErrorList &errors)
{
    cCubeSQLServerConnection connection;
    connection.SetConnectionString(item.connectionInfo);
    if (connection.password.isEmpty())
        connection.password = keychain::read(serverPasswords, item.id);
    return Open_Database_Remote(connection, errors);
}

bool Open_Database_RecentItem(const cRecentItem &item, ErrorList &errors)
{
    Close_Business();
    Session::current().business =
        item.type == RecentItemType::Remote ? openRecentServer(item, errors) : openRecentFile(item, errors);
    return Session::current().business != nullptr;
}

static cRecentItem itemOfFile(const QString &path)
{
    return {
        .type = RecentItemType::Local,
        .name = QFileInfo(path).fileName(),
        .id = path,
        .lastOpened = mDateTime::GetCurrentDateTime(),
        .absPath = mFileSystem::NativePathWithoutFilename(path),
        .saveInfo = mFileSystem::GetSaveInfo(path),
    };
}

static cRecentItem itemOfServer(const cCubeSQLServerConnection &connection)
{
    const QString id = connection.GetShortConnectionStringWithDB();
    ErrorList errors; // without its password the entry asks for it
    keychain::write(serverPasswords, id, connection.password, errors);
    return {
        .type = RecentItemType::Remote,
        .name = connection.GetDatabaseName(),
        .id = id,
        .lastOpened = mDateTime::GetCurrentDateTime(),
        .connectionInfo = connection.GetStoredConnectionString(),
    };
}

static void putInFront(QList<cRecentItem> &items, const cRecentItem &item)
{
    items.removeIf([&](const cRecentItem &other) { return sameText(other.id, item.id); });
    items.prepend(item);
}

// Older files hold the passwords in clear.
static void protectPassword(cRecentItem &item)
{
    cCubeSQLServerConnection connection;
    connection.SetConnectionString(item.connectionInfo);
    ErrorList errors;
    if (!connection.password.isEmpty() &&
        keychain::write(serverPasswords, item.id, connection.password, errors))
        item.connectionInfo = connection.GetStoredConnectionString();
}

// Another program may have opened some since the lists were read.
static void addNewcomers(RecentItemType type, QList<cRecentItem> &items)
{
    for (const cRecentItem &stored : GetRecentItems(type)) {
        const auto isSame = [&](const cRecentItem &item) { return sameText(item.id, stored.id); };
        if (stored.lastOpened >= listsRead && std::ranges::none_of(items, isSame))
            items << stored;
    }
    std::ranges::stable_sort(items, std::greater(), &cRecentItem::lastOpened);
    constexpr int most = 16;
    items.resize(std::min<qsizetype>(items.size(), most));
}

static void storeRecentItems()
{
    ErrorList errors; // the lists stay as they are, and are written again with the next database
    Database &database = *dbRecentItems();
    Transaction transaction(database, errors);
    if (!transaction.isOpen())
        return;
    addNewcomers(RecentItemType::Local, recentItemLocal);
    addNewcomers(RecentItemType::Remote, recentItemRemote);
    std::for_each(recentItemRemote.begin(), recentItemRemote.end(), protectPassword);
    bool ok = database.execute(u"DELETE FROM ITEM1"_s);
    for (const cRecentItem &item : recentItemLocal + recentItemRemote) {
        ok = ok && database.execute(u"INSERT INTO ITEM1 VALUES (?, ?, ?, ?, ?, ?, ?)"_s,
                                    {item.name, item.lastOpened, typeText(item.type), item.saveInfo,
                                     item.absPath, item.connectionInfo, item.id});
    }
    if (ok)
        transaction.commit();
}

void AddToRecentItems()
{
    if (const auto *connection = databaseConnectionInfo())
        putInFront(recentItemRemote, itemOfServer(*connection));
    else if (const QString file = databaseFile(); !file.isEmpty())
        putInFront(recentItemLocal, itemOfFile(file));
    else
        return;
    if (dbRecentItems())
        storeRecentItems();
}

} // namespace mOpenDatabase
