#include "app/opendatabasent.h"
#include "app/startup.h"
#include "business/users/benutzer.h"
#include "core/progress.h"
#include "database/localfiles.h"
#include "persistence/preferences.h"
#include "ui/filechoice.h"

#include "database/files.h"
#include "support/drive.h"
#include "support/link.h"

struct StartUp : DatabaseFiles {
    StartUp()
    {
        chooseFile = [this](const FileQuestion &question) {
            EXPECT_TRUE(question.start.endsWith(u"/Travel.sdb"_s));
            return path();
        };
        InitLocalFiles(errors);
        EXPECT_TRUE(errors.isEmpty()) << said();
    }
};

TEST_F(StartUp, NewDatabaseIsOpenedAgainTheNextDay)
{
    {
        const InModal<wOpenDatabaseNT> dialog([](wOpenDatabaseNT &window) { window.BBCreateNew.click(); });
        ASSERT_TRUE(openDatabase({}));
    }
    EXPECT_EQ(cBenutzer::GetList(iQueryContext(), errors).size(), 1);
    pListGlobal()->SetString(u"BackupCycle"_s, u"1 x Wöchentlich"_s);
    SaveGlobalPreferences();

    ASSERT_TRUE(openDatabase({}));
    EXPECT_EQ(mOpenDatabase::databaseFile(), path());
    EXPECT_EQ(cBenutzer::GetList(iQueryContext(), errors).size(), 1);
    EXPECT_EQ(pListGlobal()->GetString(u"BackupCycle"_s), u"1 x Wöchentlich"_s);
    EXPECT_TRUE(shown.isEmpty()) << cErrorLog::LogToString(shown).toStdString();
}

TEST_F(StartUp, FromADistantServerTakesFewExchanges)
{
    createServer();
    const QString file = served->path(u"Travel"_s);
    ASSERT_TRUE(openDatabase({.file = file, .noCheck = true})) << "it gets its forms";

    constexpr int delay = 40; // ms
    const Link link(served->connection().port, delay);
    cCubeSQLServerConnection connection = served->connection();
    connection.port = link.port();
    localPref().SetBooleanValue(u"RecentItemAutoReopen"_s, true);
    ASSERT_TRUE(dbRecentItems()->execute(
        u"INSERT INTO ITEM1 (type, lastOpen, id, connectioninfo) VALUES ('Remote', '2999-12-31', ?, ?)"_s,
        {connection.GetShortConnectionStringWithDB(), connection.GetConnectionString()}));
    QStringList jobs;
    struct Noted : Progress {
        explicit Noted(QStringList &titles) : titles(titles) {}
        void started() override { titles << job().title; }
        QStringList &titles;
    };
    Session::current().newProgress = [&] { return std::make_unique<Noted>(jobs); };
    ASSERT_TRUE(openDatabase({.noCheck = true})) << said();
    EXPECT_LT(link.exchanges(), 40);
    EXPECT_EQ(jobs, QStringList(u"Datenbank öffnen..."_s));
}

TEST_F(StartUp, AsksWhenItIsToldTo)
{
    create();
    ASSERT_TRUE(openDatabase({.file = path()}));

    const InModal<wOpenDatabaseNT> dialog([](wOpenDatabaseNT &window) { window.PBQuit.click(); });
    EXPECT_FALSE(openDatabase({.askAlways = true}));
    EXPECT_FALSE(Session::current().business);
}

TEST_F(StartUp, FileThatIsNoDatabaseLeadsToTheQuestion)
{
    write(u"t.sdb"_s, "Hallo");
    const InModal<wOpenDatabaseNT> dialog([&](wOpenDatabaseNT &window) {
        EXPECT_EQ(shown.last().msg, u"Fehler beim Öffnen der Datenbank!"_s);
        window.PBQuit.click();
    });
    EXPECT_FALSE(openDatabase({.file = path()}));
}

TEST_F(StartUp, DamageAmongThePrintFormsClosesNothing)
{
    create();
    ASSERT_TRUE(openDatabase({.file = path()}));
    mOpenDatabase::Close_All();
    for (const QString &table : {u"FORMULAR_NT"_s, u"FORMULARSOURCE_NT"_s}) {
        damage(u"t.sdb"_s, table);
        shown.clear();
        EXPECT_TRUE(openDatabase({.file = path()}));
        EXPECT_EQ(messages(shown).last(), u"Die Druckformulare können nicht aktualisiert werden."_s);
        mOpenDatabase::Close_All();
    }
}

TEST_F(StartUp, DatabaseThatCantBeUsedLeavesTheRestToANewOne)
{
    create()->execute(u"INSERT INTO KOSTENSTELLE (Name) VALUES ('Bau')"_s);
    const QByteArray sound = content(u"t.sdb"_s);
    QStringList asked;
    Session::current().ask = [&](const Question &question) {
        asked << question.message;
        return Answer::Ok;
    };
    for (const QString &table : {u"BENUTZER"_s, u"_SYS_APP_PREFERENCES"_s}) {
        write(u"t.sdb"_s, sound);
        damage(u"t.sdb"_s, table);
        asked.clear();
        ASSERT_TRUE(openDatabase({.file = path()})) << cErrorLog::LogToString(shown).toStdString();
        EXPECT_EQ(asked.size(), 1);
        EXPECT_TRUE(asked.value(0).contains(QFileInfo(mOpenDatabase::databaseFile()).fileName()));
        EXPECT_EQ(Session::current().business->select(u"SELECT Name FROM KOSTENSTELLE"_s).texts(),
                  QStringList{u"Bau"_s});
        EXPECT_EQ(cBenutzer::GetList(iQueryContext(), errors).size(), 1);
        mOpenDatabase::Close_All();
        EXPECT_TRUE(QFile::exists(path()));
    }
}

// Its tables may mean something else.
TEST_F(StartUp, DatabaseOfAnotherVersionIsLeftAlone)
{
    for (const auto &[version, reason] :
         {std::pair{QString::number(schemaVersion + 1),
                    u"Die Datenbank t.sdb hat eine höhere Schemaversion"_s},
          {u"0"_s, u"Die Datenbank t.sdb hat eine kleinere Schemaversion"_s}}) {
        create();
        auto database = mOpenDatabase::Open_Database_Local(path(), errors);
        ASSERT_TRUE(database) << said();
        database->execute(u"UPDATE _SYS_APP_PREFERENCES SET value = ? WHERE key = 'SchemaVersion'"_s,
                          {version});
        shown.clear();
        const InModal<wOpenDatabaseNT> dialog([&](wOpenDatabaseNT &window) {
            EXPECT_EQ(shown.size(), 3);
            EXPECT_TRUE(shown[0].msg.startsWith(reason)) << shown[0].msg.toStdString();
            window.PBQuit.click();
        });
        EXPECT_FALSE(openDatabase({.file = path()}));
        EXPECT_EQ(database->select(u"SELECT * FROM BENUTZER"_s).size(), 0);
    }
}

TEST_F(StartUp, DatabaseOfAnEarlierVersionIsConvertedBehindACopy)
{
    create()->execute(u"UPDATE _SYS_APP_PREFERENCES SET value = '27' WHERE key = 'SchemaVersion'"_s);
    Session::current().ask = [](const Question &) { return Answer::Ok; };
    chooseFile = [this](const FileQuestion &question) {
        EXPECT_EQ(question.kind, FileQuestion::Save);
        EXPECT_EQ(question.start, path(u"Sicherheitskopie von t.sdb"_s));
        return question.start;
    };
    EXPECT_TRUE(openDatabase({.file = path()})) << cErrorLog::LogToString(shown).toStdString();
    EXPECT_TRUE(QFile::exists(path(u"Sicherheitskopie von t.sdb"_s)));
}
