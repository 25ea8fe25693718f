#include "database/localfiles.h"

#include "core/files.h"
#include "core/log.h"
#include "core/session.h"
#include "database/copy.h"
#include "database/transaction.h"

#include <QCoreApplication>
#include <QFileInfo>

static const QString recentTable =
    u"CREATE TABLE ITEM1(name varchar ,lastOpen timestamp, type varchar, saveinfo blob, abspath varchar, "
    "connectioninfo varchar, id varchar)"_s;

static QString preferencesPath()
{
    return mFileSystem::supportFolder() + u"/preferences.xml"_s;
}

cPList &localPref()
{
    static cPList list;
    return list;
}

cPList &latestLocalPref()
{
    localPref().CatchUp(preferencesPath());
    return localPref();
}

static bool isKnown = false;

bool localPrefIsKnown()
{
    return isKnown;
}

void SaveLocalPreferences()
{
    ErrorList errors;
    if (localPref().Save(preferencesPath(), errors))
        return;
    fail(errors, u"Die Datei 'preferences.xml' konnte nicht erstellt oder aktualisiert werden!"_s);
    Session::current().showErrors(errors);
}

std::shared_ptr<Database> &dbRecentItems()
{
    static std::shared_ptr<Database> database;
    return database;
}

bool InitAppFolder(ErrorList &errors)
{
    mDebugFunctions::crashInfo = u"app.InitAppFolder:1"_s;
    if (!mFileSystem::IsFolderWriteble(mFileSystem::supportFolder(), errors)) {
        return fail(errors,
                    u"Auf den Ordner '%1' kann nicht zugegriffen werden! Die Anwendung wird beendet."_s.arg(
                        QCoreApplication::applicationName()));
    }
    mDebugFunctions::crashInfo.clear();
    return true;
}

// An older file holds the same columns in the table ITEM.
static bool prepareRecentItems(Database &database, ErrorList &errors)
{
    Transaction transaction(database, errors);
    if (!transaction.isOpen())
        return false;
    const QStringList tables =
        database.select(u"SELECT upper(name) FROM sqlite_master WHERE type = 'table'"_s).texts();
    QStringList steps;
    if (!tables.contains(u"ITEM1"_s))
        steps << recentTable;
    if (tables.contains(u"ITEM"_s))
        steps << u"INSERT INTO ITEM1 SELECT * FROM ITEM"_s << u"DROP TABLE ITEM"_s;
    for (const QString &step : steps) {
        if (!database.execute(step))
            return database.addError(errors);
    }
    return transaction.commit();
}

static std::shared_ptr<Database> openRecentItems(const QString &path, ErrorList &errors)
{
    const bool exists = QFileInfo::exists(path);
    auto database = Database::open(path, {}, exists ? Database::ReadWrite : Database::Create, errors);
    if (database && prepareRecentItems(*database, errors))
        return database;
    fail(errors, exists ? u"Die Datei 'recentitems.sdb' konnte nicht geöffnet werden!"_s
                        : u"Die Datei 'recentitems.sdb' konnte nicht erstellt werden!"_s);
    return {};
}

void InitLocalFiles(ErrorList &errors)
{
    localPref().Clear();
    ErrorList unread; // unreadable settings are as good as none
    if (QFileInfo::exists(preferencesPath()))
        localPref().Load(preferencesPath(), unread);
    isKnown = true;

    const QString path = mFileSystem::supportFolder() + u"/recentitems.sdb"_s;
    ErrorList failures;
    dbRecentItems() = openRecentItems(path, failures);
    if (!dbRecentItems() && tellOfDamage(failures)) { // else every start would complain
        removeDatabaseFile(path);
        dbRecentItems() = openRecentItems(path, failures);
    }
    errors << failures;
}
