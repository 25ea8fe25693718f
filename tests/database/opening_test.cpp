#include "database/maintenance.h"
#include "database/opening.h"
#include "files.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <unistd.h>

using namespace mOpenDatabase;
using testing::ElementsAre;
using testing::IsEmpty;

struct OpeningDatabases : DatabaseFiles {
    QList<StartChoice> choices; // of the user, one for each start dialog
    int dialogs = 0;
    QString chosenFile = path();
    QStringList prepared;
    QString refused; // the preparations refuse this file
    Opening opening{
        .choose = [this](bool) { return choices.value(dialogs++); },
        .fileForOpen = [this] { return chosenFile; },
        .fileForCreate = [this] { return chosenFile; },
        .connection = [] { return std::nullopt; },
        .preparations = {[this](ErrorList &list) {
            prepared << databaseFile();
            return databaseFile() != refused || fail(list, u"abgelehnt"_s);
        }},
        .noCheck = [] { return true; },
    };

    void SetUp() override { InitLocalFiles(errors); }
};

TEST_F(OpeningDatabases, AskUntilOneIsOpen)
{
    ASSERT_TRUE(create(u"refused.sdb"_s));
    refused = path(u"refused.sdb"_s);
    const auto item = [&](const QString &name) {
        return cRecentItem{.name = name, .id = path(name), .saveInfo = path(name).toUtf8().prepend("x ")};
    };
    choices = {
        {StartChoice::OpenLocal},                                // missing
        {StartChoice::OpenRemote},                               // cancelled
        {StartChoice::OpenRecent},                               // no entry chosen
        {StartChoice::OpenRecent, item(u"refused.sdb"_s), true}, // refused by what follows
        {StartChoice::CreateNew},
    };
    ASSERT_TRUE(Open_Database(opening)) << said();
    EXPECT_EQ(dialogs, 5);
    EXPECT_EQ(databaseFile(), path());
    EXPECT_THAT(prepared, ElementsAre(refused, path()));
    EXPECT_THAT(messages(shown),
                ElementsAre(u"Die Datei 't.sdb' existiert nicht oder ist keine verwendbare Datenbank!"_s,
                            u"Fehler beim Öffnen der Datenbank!"_s, u"abgelehnt"_s,
                            u"Fehler beim Öffnen der Datenbank!"_s));
    EXPECT_THAT(recentItemLocal, IsEmpty());
    EXPECT_EQ(GetRecentItems(RecentItemType::Local).size(), 2);
}

TEST_F(OpeningDatabases, ReopenTheNewestWhenWanted)
{
    choices = {{.action = StartChoice::CreateNew, .autoReopen = true}};
    ASSERT_TRUE(Open_Database(opening));
    ASSERT_TRUE(Open_Database(opening));
    EXPECT_EQ(dialogs, 1);
    opening.askAlways = true;
    EXPECT_FALSE(Open_Database(opening)); // the user quits
    EXPECT_FALSE(Session::current().business);

    opening.askAlways = false;
    ASSERT_TRUE(QFile::remove(path()));
    EXPECT_FALSE(Open_Database(opening));
    EXPECT_EQ(dialogs, 3);
    EXPECT_THAT(messages(shown), ElementsAre(u"Die Datei 't.sdb' ist nicht vorhanden!"_s,
                                             u"Fehler beim Öffnen der Datenbank!"_s));
}

TEST_F(OpeningDatabases, AskBeforeSomebodyWorksWithABackup)
{
    ASSERT_TRUE(create());
    const QString backup = path(u"2026-12-30 17-05-00"_s);
    ASSERT_TRUE(QDir().mkdir(backup) && QFile::copy(path(), backup + u"/t.sdb"_s));
    QStringList asked;
    Answer answer = Answer::Cancel;
    Session::current().ask = [&](const Question &question) {
        asked << question.message;
        return answer;
    };
    choices = {{StartChoice::OpenLocal, {}, true}, {StartChoice::OpenLocal, {}, true}};
    ASSERT_TRUE(Open_Database(opening)) << said();
    chosenFile = backup + u"/t.sdb"_s;
    opening.askAlways = true;
    EXPECT_FALSE(Open_Database(opening)) << "The user is asked again, and quits";
    EXPECT_THAT(asked.value(0).toStdString(), testing::HasSubstr("vom 30.12.2026, 17:05 Uhr"));
    EXPECT_THAT(shown, IsEmpty());

    answer = Answer::Ok;
    dialogs = 1;
    ASSERT_TRUE(Open_Database(opening)) << said();
    EXPECT_EQ(databaseFile(), chosenFile);
    opening.askAlways = false;
    ASSERT_TRUE(Open_Database(opening)) << said();
    EXPECT_EQ(databaseFile(), path()) << "The work goes on with the database";
}

TEST_F(OpeningDatabases, AskAfterAStartThatWasKilled)
{
    choices = {{.action = StartChoice::CreateNew, .autoReopen = true}, {StartChoice::OpenLocal, {}, true}};
    ASSERT_TRUE(Open_Database(opening)) << said();
    Close_All();
    const auto killed = [this] {
        opening.preparations = {[](ErrorList &) -> bool { _exit(0); }};
        Open_Database(opening);
    };
    EXPECT_EXIT(killed(), testing::ExitedWithCode(0), "");
    ASSERT_TRUE(Open_Database(opening)) << said();
    EXPECT_EQ(dialogs, 2);
    ASSERT_TRUE(Open_Database(opening)) << said();
    EXPECT_EQ(dialogs, 2);
}

TEST_F(OpeningDatabases, ReportDamageWithoutKeepingAnyoneWaiting)
{
    QStringList alerts;
    std::weak_ptr<void> status;
    opening.showCheck = [&] {
        const auto shown = std::make_shared<int>();
        status = shown;
        return shown;
    };
    Session::current().ask = [&](const Question &question) {
        EXPECT_TRUE(status.expired());
        alerts << question.message;
        return Answer::Ok;
    };
    ASSERT_TRUE(create());
    damage(u"t.sdb"_s, u"LAND"_s);
    choices = {{StartChoice::OpenLocal}};
    opening.noCheck = {};
    ASSERT_TRUE(Open_Database(opening)) << said();
    EXPECT_FALSE(status.expired());
    QElapsedTimer patience;
    patience.start();
    while (alerts.isEmpty() && patience.elapsed() < 10000)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 100);
    EXPECT_EQ(alerts.size(), 1);
    mDatabaseZephon::startQuickCheck();
    mDatabaseZephon::endQuickCheck(); // as when the program ends meanwhile
    EXPECT_THAT(mDatabaseZephon::IntegrityReport().toStdString(), testing::HasSubstr("fehlerhaft"));
}
