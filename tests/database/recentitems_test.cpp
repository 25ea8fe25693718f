#include "core/datetime.h"
#include "core/installation.h"
#include "core/text.h"
#include "database/recentitems.h"
#include "database/server.h"
#include "files.h"

#include <QDir>

using namespace mOpenDatabase;
using testing::ElementsAre;
using testing::SizeIs;

struct RecentDatabases : DatabaseFiles {
    void SetUp() override
    {
        recentItemLocal.clear();
        recentItemRemote.clear();
        InitLocalFiles(errors);
        ASSERT_TRUE(dbRecentItems()) << said();
    }
    void open(const QString &name)
    {
        const auto mode = QFile::exists(path(name)) ? Database::ReadWrite : Database::Create;
        Session::current().business = Database::open(path(name), {}, mode, errors);
        AddToRecentItems();
    }
    QStringList stored(RecentItemType type) const
    {
        QStringList names;
        for (const cRecentItem &item : GetRecentItems(type))
            names << item.name;
        return names;
    }
};

TEST_F(RecentDatabases, StandOnceAndNewestFirst)
{
    for (const QString &name : {u"a.sdb"_s, u"b.sdb"_s, u"a.sdb"_s})
        open(name);
    ASSERT_THAT(recentItemLocal, SizeIs(2));
    EXPECT_EQ(recentItemLocal[0].id, path(u"a.sdb"_s));
    EXPECT_EQ(recentItemLocal[0].absPath, folder.path());
    for (int i = 0; i < 17; ++i)
        open(u"%1.sdb"_s.arg(i));
    EXPECT_THAT(recentItemLocal, SizeIs(16));
    EXPECT_THAT(stored(RecentItemType::Local), SizeIs(16));
    EXPECT_EQ(GetNewestRecentItem()->name, u"16.sdb"_s);
}

TEST_F(RecentDatabases, OfTwoProgramsAreBothKept)
{
    for (const QString &name : {u"a.sdb"_s, u"b.sdb"_s})
        open(name);
    dbRecentItems()->execute(u"UPDATE ITEM1 SET lastOpen = '2024-01-02 03:04:05'"_s);
    ReadRecentItems();
    const auto ours = recentItemLocal;
    open(u"theirs.sdb"_s);
    recentItemLocal = ours;
    recentItemLocal.removeLast(); // by the user
    open(u"ours.sdb"_s);
    EXPECT_THAT(stored(RecentItemType::Local), SizeIs(3));
    EXPECT_TRUE(stored(RecentItemType::Local).contains(u"theirs.sdb"_s));
}

TEST_F(RecentDatabases, AreFoundAfterTheyWereRenamedOrMoved)
{
    Session::current().business = create();
    AddToRecentItems();
    Close_Business();
    const cRecentItem item = recentItemLocal.first();
    QDir().mkpath(path(u"Archiv/2024"_s));
    ASSERT_TRUE(QFile::rename(path(), path(u"Archiv/2024/alt.sdb"_s)));
    ASSERT_TRUE(Open_Database_RecentItem(item, errors)) << said();
    EXPECT_EQ(databaseFile(), path(u"Archiv/2024/alt.sdb"_s));

    QFile::remove(databaseFile());
    EXPECT_FALSE(Open_Database_RecentItem(item, errors));
    EXPECT_FALSE(Session::current().business);
    EXPECT_THAT(messages(errors), ElementsAre(u"Die Datei 't.sdb' ist nicht vorhanden!"_s));
}

TEST_F(RecentDatabases, ComeFromOlderFiles)
{
    dbRecentItems()->execute(u"ALTER TABLE ITEM1 RENAME TO ITEM"_s);
    createServer();
    const QString server = u"Zentrale@127.0.0.1:%1:anna:"_s.arg(served->connection().port);
    dbRecentItems()->execute(
        u"INSERT INTO ITEM VALUES ('Travel', '2024-01-02 03:04:05', 'Remote', '', '', ?, ?)"_s,
        {server + u"geheim:Travel"_s, server + u"Travel"_s});
    InitLocalFiles(errors);
    recentItemRemote = GetRecentItems(RecentItemType::Remote);
    ASSERT_THAT(recentItemRemote, SizeIs(1)) << said();
    EXPECT_EQ(recentItemRemote[0].lastOpened, mDateTime::moment({2024, 1, 2}, {3, 4, 5}));

    // The next writing takes the password out of the file; the entry still opens with it.
    open(u"a.sdb"_s);
    EXPECT_EQ(GetRecentItems(RecentItemType::Remote)[0].connectionInfo, server + u":Travel"_s);
    EXPECT_TRUE(Open_Database_RecentItem(GetRecentItems(RecentItemType::Remote)[0], errors)) << said();
    EXPECT_TRUE(databaseConnectionInfo() && databaseFile().isEmpty());
}

TEST_F(RecentDatabases, BeginAnewWhenTheirFileIsDamaged)
{
    open(u"a.sdb"_s);
    const QString file = dbRecentItems()->path();
    dbRecentItems().reset();
    QFile damaged(file);
    ASSERT_TRUE(damaged.open(QIODevice::WriteOnly) && damaged.write(QByteArray(5000, 'x')) == 5000);
    damaged.close();
    InitLocalFiles(errors);
    EXPECT_EQ(errors.last().msg, u"Die Datei 'recentitems.sdb' konnte nicht geöffnet werden!");
    recentItemLocal = GetRecentItems(RecentItemType::Local);
    open(u"b.sdb"_s);
    errors.clear();
    InitLocalFiles(errors);
    EXPECT_TRUE(errors.isEmpty()) << said();
    EXPECT_EQ(stored(RecentItemType::Local), QStringList{u"b.sdb"_s});

    // Also when only the table of an older file is.
    dbRecentItems()->execute(u"ALTER TABLE ITEM1 RENAME TO ITEM"_s);
    dbRecentItems().reset();
    damage(QDir(folder.path()).relativeFilePath(file), u"ITEM"_s);
    InitLocalFiles(errors);
    errors.clear();
    InitLocalFiles(errors);
    EXPECT_TRUE(errors.isEmpty()) << said();

    // Nor does a foreign file end the program.
    dbRecentItems()->execute(u"DROP TABLE ITEM1"_s);
    dbRecentItems()->execute(u"CREATE TABLE ITEM1(type)"_s);
    dbRecentItems()->execute(u"INSERT INTO ITEM1 VALUES ('Local')"_s);
    EXPECT_THAT(stored(RecentItemType::Local), SizeIs(0));
}

TEST(ServerConnection, IsWrittenAndReadAsText)
{
    cCubeSQLServerConnection connection;
    connection.SetConnectionString(u"Zentrale@host:4430x:anna:geheim:Travel"_s);
    EXPECT_EQ(connection.port, 4430);
    EXPECT_EQ(connection.GetConnectionString(), u"Zentrale@host:4430:anna:geheim:Travel"_s);
    EXPECT_EQ(connection.GetStoredConnectionString(), u"Zentrale@host:4430:anna::Travel"_s);
    EXPECT_EQ(connection.GetShortConnectionStringWithDB(), u"Zentrale@host:4430:anna:Travel"_s);
    EXPECT_EQ(connection.GetDatabaseName(), u"Travel"_s);
    connection.password.clear();
    EXPECT_EQ(connection.GetConnectionString(), QString());
    EXPECT_EQ(connection.GetShortConnectionString(), u"Zentrale@host:4430:anna"_s);
    EXPECT_EQ(connection.GetStoredConnectionString() + connection.GetDatabaseName(),
              u"Zentrale@host:4430:anna::TravelTravel"_s); // who has no password comes back too
    for (const QString &text : {u"host:4430:anna@firma.example:ge@heim:Travel"_s,
                                u"Büro: Zürich@host:4430:anna@firma.example:ge@heim:Travel"_s}) {
        connection.SetConnectionString(text);
        EXPECT_EQ(connection.user, u"anna@firma.example"_s);
        EXPECT_EQ(connection.GetConnectionString(), text);
    }
    connection.SetConnectionString(u"host:12"_s);
    EXPECT_TRUE(connection.host == u"host" && connection.port == 12 && connection.name.isEmpty() &&
                connection.user.isEmpty());
}
