#include "database/reconnect.h"
#include "database/server.h"
#include "database/servertransfer.h"
#include "database/transaction.h"
#include "files.h"

#include <QDir>

using testing::ElementsAre;
using testing::HasSubstr;

struct Server : DatabaseFiles {
    cCubeSQLServerConnection connection;
    std::shared_ptr<CubeSQLServer> server;

    void SetUp() override
    {
        createServer();
        connection.SetConnectionString(u"buchhaltung:4430:anna:geheim:Travel"_s);
        server = std::make_shared<CubeSQLServer>(connection);
        ASSERT_TRUE(server->connect(errors)) << said();
    }
    QStringList databases() { return server->select(u"SHOW DATABASES"_s).texts(); }
};

TEST_F(Server, LetsInOnlyWhoItKnows)
{
    const std::pair<QString, const char *> cases[] = {
        {u"anderswo:1:anna:geheim:Travel"_s, "Der Server 'anderswo' ist nicht bekannt!"},
        {u"buchhaltung:1:anna:falsch:Travel"_s, "Kennwort ist falsch"},
        {u"buchhaltung:1:berta:geheim:Travel"_s, "Kennwort ist falsch"},
        {u"buchhaltung:1:anna:geheim:../Travel"_s, "nicht vorhanden"},
    };
    for (const auto &[text, message] : cases) {
        errors.clear();
        connection.SetConnectionString(text);
        EXPECT_FALSE(mOpenDatabase::Open_Database_Remote(connection, errors));
        EXPECT_THAT(said(), HasSubstr(message));
    }
}

TEST_F(Server, SendsAndReceivesWholeDatabases)
{
    write(u"text.sdb"_s, QByteArray(5000, 'x'));
    EXPECT_FALSE(serverTransfer::upload(*server, path(u"text.sdb"_s), errors));
    EXPECT_THAT(said(), HasSubstr("verwendbare Datenbankdatei"));

    // What was saved last lies beside the file as long as it is open.
    const auto local = create(u"Jan's.sdb"_s);
    ASSERT_TRUE(local->execute(u"INSERT INTO LAND (Name) VALUES ('Schweiz')"_s));
    ASSERT_TRUE(serverTransfer::upload(*server, path(u"Jan's.sdb"_s), errors)) << said();
    EXPECT_THAT(databases(), ElementsAre(u"Jan's.sdb"_s, u"Travel"_s));
    errors.clear();
    EXPECT_FALSE(serverTransfer::upload(*server, path(u"Jan's.sdb"_s), errors)); // exists

    ASSERT_TRUE(serverTransfer::download(*server, u"Jan's.sdb"_s, path(u"back.sdb"_s), errors)) << said();
    const auto back = mOpenDatabase::Open_Database_Local(path(u"back.sdb"_s), errors);
    ASSERT_TRUE(back) << said();
    EXPECT_THAT(back->select(u"SELECT Name FROM LAND"_s).texts(), ElementsAre(u"Schweiz"_s));

    EXPECT_TRUE(serverTransfer::remove(*server, u"Jan's.sdb"_s, errors)) << said();
    EXPECT_THAT(databases(), ElementsAre(u"Travel"_s));
    EXPECT_FALSE(serverTransfer::download(*server, u"Jan's.sdb"_s, path(u"none.sdb"_s), errors));
}

// As after a crash: what was saved last lies beside the old file, and must not get into the new one.
TEST_F(Server, ReplacesAnOldFileWithItsCompanions)
{
    const auto old = create(u"old.sdb"_s);
    ASSERT_TRUE(old && old->execute(u"INSERT INTO LAND (Name) VALUES ('alt')"_s));
    write(u"back.sdb"_s, content(u"old.sdb"_s));
    write(u"back.sdb-wal"_s, content(u"old.sdb-wal"_s));
    ASSERT_TRUE(serverTransfer::download(*server, u"Travel"_s, path(u"back.sdb"_s), errors)) << said();
    const auto back = mOpenDatabase::Open_Database_Local(path(u"back.sdb"_s), errors);
    ASSERT_TRUE(back) << said();
    EXPECT_EQ(back->select(u"SELECT COUNT(*) FROM LAND"_s).texts(), QStringList{u"0"_s});
    EXPECT_FALSE(QFile::permissions(path(u"back.sdb"_s)) & (QFile::ReadGroup | QFile::ReadOther));
}

TEST_F(Server, KeepsNothingOfATransferThatWasStopped)
{
    EXPECT_TRUE(server->execute(u"DOWNLOAD DATABASE 'Travel'"_s));
    EXPECT_TRUE(server->execute(u"UPLOAD DATABASE 'Neu'"_s));
    EXPECT_TRUE(server->execute(u"DOWNLOAD DATABASE 'Travel'"_s));
    const QDir place(path(u"Server"_s), u".*"_s, QDir::Name, QDir::Files | QDir::Hidden);
    EXPECT_EQ(place.entryList().size(), 1);
    EXPECT_THAT(databases(), ElementsAre(u"Travel"_s));
}

TEST_F(Server, TakesTheSameNameFromOneClientOnly)
{
    CubeSQLServer other(connection);
    ASSERT_TRUE(other.connect(errors)) << said();
    for (CubeSQLServer *client : {server.get(), &other})
        EXPECT_TRUE(client->execute(u"UPLOAD DATABASE 'Neu'"_s) && client->sendChunk("eins"));
    EXPECT_TRUE(other.sendChunk("zwei") && other.sendEndOfChunks());
    EXPECT_FALSE(server->sendEndOfChunks());
    EXPECT_EQ(content(u"Server/Neu"_s), "einszwei");
    EXPECT_EQ(QDir(path(u"Server"_s)).entryList({u".Neu*"_s}, QDir::Files | QDir::Hidden), QStringList());
}

TEST_F(Server, BacksUpIntoAFolderOfItsOwn)
{
    EXPECT_TRUE(server->execute(u"BACKUP NOW 'Travel'"_s));
    QDir backups(path(u"Server/Backups"_s));
    EXPECT_EQ(backups.entryList({u"* Travel"_s}).size(), 1);
    ASSERT_TRUE(backups.removeRecursively());
    write(u"Server/Backups"_s, "im Weg");
    EXPECT_FALSE(server->execute(u"BACKUP NOW 'Travel'"_s));
}

TEST_F(Server, LocksARecordForOneClient)
{
    const QString lock = u"LOCK RECORD 5 ON TABLE MAIL;"_s;
    auto other = std::make_shared<CubeSQLServer>(connection);
    ASSERT_TRUE(other->connect(errors)) << said();
    EXPECT_TRUE(server->execute(lock));
    EXPECT_FALSE(other->execute(lock));
    EXPECT_TRUE(other->execute(u"LOCK RECORD 6 ON TABLE MAIL;"_s));
    EXPECT_TRUE(server->execute(u"UNLOCK RECORD 5 ON TABLE MAIL;"_s));
    EXPECT_TRUE(other->execute(lock));
    other.reset(); // its locks go with it
    EXPECT_TRUE(server->execute(lock));
    EXPECT_THAT(databases(), ElementsAre(u"Travel"_s));
}

TEST_F(Server, IsConnectedAgainButNeverWithinATransaction)
{
    const auto database = mOpenDatabase::Open_Database_Remote(connection, errors);
    ASSERT_TRUE(database) << said();
    Session::current().business = database;
    bool ended = false;
    Session::current().quitEmergency = [&] { ended = true; };
    const auto leave = [&] { return QDir().rename(path(u"Server"_s), path(u"Fort"_s)); };
    const auto comeBack = [&] { return QDir().rename(path(u"Fort"_s), path(u"Server"_s)); };
    const auto add = [&] { return database->execute(u"INSERT INTO LAND (Name) VALUES ('x')"_s); };

    {
        Transaction half(*database, errors);
        ASSERT_TRUE(add() && leave());
        EXPECT_TRUE(CheckDBConnect(*database)); // asks nobody now
        add();
        EXPECT_FALSE(half.commit());
    }
    ASSERT_TRUE(comeBack());
    EXPECT_TRUE(CheckDBConnect(*database));
    EXPECT_EQ(database->select(u"SELECT COUNT(*) FROM LAND"_s).texts(), QStringList{u"0"_s});
    EXPECT_TRUE(add());
    EXPECT_FALSE(ended);

    // The server has started anew, and has the same database in another file.
    ASSERT_TRUE(create(u"Server/Neu"_s));
    ASSERT_TRUE(QFile::remove(path(u"Server/Travel"_s)) &&
                QFile::rename(path(u"Server/Neu"_s), path(u"Server/Travel"_s)));
    EXPECT_FALSE(add() && database->isInPlace());
    EXPECT_TRUE(CheckDBConnect(*database));
    EXPECT_TRUE(add() && database->isInPlace());
    EXPECT_FALSE(ended);

    ASSERT_TRUE(leave());
    EXPECT_FALSE(CheckDBConnect(*database));
    EXPECT_TRUE(ended);
    EXPECT_TRUE(std::exchange(Session::current().emergencyExit, false));
    EXPECT_THAT(messages(shown), testing::Contains(u"Das Programm muss beendet werden."_s));
    ASSERT_TRUE(comeBack());
}
