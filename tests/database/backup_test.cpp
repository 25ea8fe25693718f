#include "core/datetime.h"
#include "database/backup.h"
#include "database/duplicate.h"
#include "database/maintenance.h"
#include "files.h"
#include "support/failures.h"

#include <QDir>

using testing::ElementsAre;
using testing::HasSubstr;

struct Backups : DatabaseFiles {
    cPropertyList settings{u"pList_cApp"_s};
    const QString place = path(u"Sicherung"_s);

    void SetUp() override
    {
        QDir().mkdir(place);
        Session::current().business = create();
        ASSERT_TRUE(Session::current().business) << said();
    }
    bool make()
    {
        return DoBackup(
            settings, [this] { return place; }, true);
    }
    // Earlier ones, as if each had been made at ten o'clock.
    void makeOn(const QStringList &days, int versions = 100)
    {
        settings.SetInteger(u"BackupVersions"_s, versions);
        for (const QString &day : days) {
            const QStringList before = kept();
            ASSERT_TRUE(make()) << cErrorLog::LogToString(shown).toStdString();
            QStringList made = kept();
            made.removeIf([&](const QString &name) { return before.contains(name); });
            ASSERT_TRUE(QDir(place).rename(made.value(0), day + u" 10-00-00"_s));
        }
        settings.SetInteger(u"BackupVersions"_s, 3);
    }
    QStringList kept() const { return QDir(place).entryList(QDir::AllEntries | QDir::NoDotAndDotDot); }
};

TEST_F(Backups, AreDueByDayOrWeek)
{
    const auto due = [&](int daysAgo, const QString &cycle) {
        settings.SetString(u"LastBackupDate"_s,
                           mDateTime::GetSQLDate(mDateTime::GetCurrentDate().addDays(-daysAgo)));
        settings.SetString(u"BackupCycle"_s, cycle);
        return CheckBackupTime(settings);
    };
    EXPECT_TRUE(CheckBackupTime(settings));
    EXPECT_FALSE(due(0, u"1 x Täglich (empfohlen)"_s));
    EXPECT_TRUE(due(1, u"1 x Täglich (empfohlen)"_s));
    EXPECT_TRUE(due(-1, u"1 x Täglich (empfohlen)"_s)); // the clock was wrong
    EXPECT_FALSE(due(6, u"1 x wöchentlich"_s));
    EXPECT_TRUE(due(7, u"1 x wöchentlich"_s));
}

TEST_F(Backups, KeepTheNewestAndWhatIsNoBackup)
{
    makeOn({u"2024-01-01"_s, u"2024-01-02"_s, u"2024-01-03"_s});
    for (const QString &name : {u"2024-13-01 10-00-00"_s, u"2023"_s, u"2024-01-01 11-00-00/Unterordner"_s})
        QDir(place).mkpath(name);
    settings.SetInteger(u"BackupVersions"_s, 0); // three at least
    ASSERT_TRUE(make()) << cErrorLog::LogToString(shown).toStdString();
    const QStringList names = kept();
    ASSERT_EQ(names.size(), 6);
    EXPECT_THAT(names.first(5), ElementsAre(u"2023"_s, u"2024-01-01 11-00-00"_s, u"2024-01-02 10-00-00"_s,
                                            u"2024-01-03 10-00-00"_s, u"2024-13-01 10-00-00"_s));
    EXPECT_TRUE(mOpenDatabase::Open_Database_Local(place + u'/' + names.last() + u"/t.sdb"_s, errors))
        << said();
    EXPECT_FALSE(CheckBackupTime(settings));
}

// Whoever looked something up in an old backup may have gone on working with it.
TEST_F(Backups, AreNotDeletedWhileSomebodyWorksWithThem)
{
    makeOn({u"2024-01-01"_s, u"2024-01-02"_s, u"2024-01-03"_s, u"2024-01-04"_s});
    const QString inUse = place + u"/2024-01-01 10-00-00/t.sdb"_s;
    const auto opened = mOpenDatabase::Open_Database_Local(inUse, errors);
    ASSERT_TRUE(opened) << said();
    EXPECT_FALSE(make());
    EXPECT_THAT(messages(shown).value(0).toStdString(), HasSubstr("direkt mit einem Backup"));
    EXPECT_EQ(kept().size(), 4);
    EXPECT_TRUE(QFile::exists(inUse));

    settings.SetString(u"LastBackupDate"_s, {});
    EXPECT_TRUE(CheckBackupTime(settings));
    Session::current().business = opened;
    EXPECT_FALSE(CheckBackupTime(settings)) << "Old content isn't backed up by itself";
    ASSERT_TRUE(QDir(place).rename(kept().last(), u"2024-01-05 10-00-00"_s)); // made in the same second
    QStringList told;
    Session::current().ask = [&](const Question &question) {
        told << question.message;
        return Answer::Ok;
    };
    EXPECT_TRUE(make()) << cErrorLog::LogToString(shown).toStdString();
    EXPECT_THAT(told.value(0).toStdString(), HasSubstr("innerhalb des definierten Backup-Ordners"));
    EXPECT_EQ(kept().size(), 5) << "It replaces none of the good ones";
}

TEST_F(Backups, SayThatFewerFitOnAFullDisk)
{
    const qint64 size = QFileInfo(path()).size();
    const auto mount = [&] { return mountMemory(place.toUtf8().constData(), size * 9 / 2); };
    if (!Child(mount).succeeded())
        GTEST_SKIP() << "Nothing can be mounted here";
    Child onSmallDisk([&] {
        const std::shared_ptr<Database> before = Session::current().business; // the test goes on with it
        Session::current().business = mOpenDatabase::Open_Database_Local(path(), errors);
        if (!mount())
            return false;
        makeOn({u"2024-01-01"_s, u"2024-01-02"_s, u"2024-01-03"_s, u"2024-01-04"_s});
        settings.SetInteger(u"BackupVersions"_s, 10);
        EXPECT_FALSE(make());
        EXPECT_EQ(shown.size(), 2);
        EXPECT_THAT(shown[0].msg.toStdString(),
                    HasSubstr("dem Ordner '" + place.toStdString() + "' ist voll"));
        EXPECT_EQ(kept().size(), 4);
        settings.SetInteger(u"BackupVersions"_s, 3);
        EXPECT_TRUE(make()) << cErrorLog::LogToString(shown).toStdString();
        EXPECT_THAT(kept().first(2), ElementsAre(u"2024-01-03 10-00-00"_s, u"2024-01-04 10-00-00"_s));
        return !HasFailure();
    });
    EXPECT_TRUE(onSmallDisk.succeeded());
}

TEST_F(Backups, MadeWithAWrongClockStay)
{
    makeOn({u"2999-01-01"_s, u"2999-01-02"_s, u"2999-01-03"_s, u"2999-01-04"_s});
    ASSERT_TRUE(make()) << cErrorLog::LogToString(shown).toStdString();
    ASSERT_EQ(kept().size(), 3);
    EXPECT_TRUE(QFile::exists(place + u'/' + kept()[0] + u"/t.sdb"_s));
}

// "Travel.sdb" is the name that the program suggests for all.
TEST_F(Backups, OfOtherDatabasesStay)
{
    makeOn({u"2024-01-01"_s, u"2024-01-02"_s});
    QDir().mkdir(path(u"Zweite"_s));
    QStringList log;
    ASSERT_TRUE(mDatabaseZephon::SQLIteDuplicateDB(*Session::current().business, path(u"Zweite/t.sdb"_s),
                                                   true, log, errors))
        << said();
    Session::current().business = mOpenDatabase::Open_Database_Local(path(u"Zweite/t.sdb"_s), errors);
    makeOn({u"2024-02-01"_s, u"2024-02-02"_s, u"2024-02-03"_s, u"2024-02-04"_s}, 3);
    EXPECT_THAT(kept(),
                ElementsAre(u"2024-01-01 10-00-00"_s, u"2024-01-02 10-00-00"_s, u"2024-02-02 10-00-00"_s,
                            u"2024-02-03 10-00-00"_s, u"2024-02-04 10-00-00"_s));
    // The first one goes on with its own, also when it was restored from one of them.
    mOpenDatabase::Close_All();
    write(u"t.sdb"_s, content(u"Sicherung/2024-01-01 10-00-00/t.sdb"_s));
    Session::current().business = mOpenDatabase::Open_Database_Local(path(), errors);
    makeOn({u"2024-01-03"_s, u"2024-01-04"_s}, 3);
    EXPECT_THAT(kept().first(3),
                ElementsAre(u"2024-01-02 10-00-00"_s, u"2024-01-03 10-00-00"_s, u"2024-01-04 10-00-00"_s));
}

TEST_F(Backups, ThatWereInterruptedAreNotCountedAndGoWithTheOldOnes)
{
    makeOn({u"2024-01-01"_s, u"2024-01-03"_s, u"2024-01-05"_s});
    for (const QString &name : {u"2024-01-02 10-00-00"_s, u"2024-01-04 10-00-00"_s}) {
        QDir(place).mkdir(name);
        write(u"Sicherung/"_s + name + u"/t.sdb.neu"_s, "x");
    }
    ASSERT_TRUE(make()) << cErrorLog::LogToString(shown).toStdString();
    EXPECT_THAT(kept().first(3),
                ElementsAre(u"2024-01-03 10-00-00"_s, u"2024-01-04 10-00-00"_s, u"2024-01-05 10-00-00"_s));
    EXPECT_EQ(kept().size(), 4);
}

TEST_F(Backups, SayWhyTheyFailed)
{
    EXPECT_FALSE(DoBackup(
        settings, [] { return QString(); }, true));
    EXPECT_THAT(messages(shown).value(0).toStdString(), HasSubstr("Zielordner nicht angegeben"));
    EXPECT_EQ(messages(shown).last(), u"Datensicherung fehlerhaft!"_s);
    shown.clear();
    ASSERT_TRUE(QFile::remove(path()));
    ASSERT_TRUE(create()) << said(); // another one lies there now
    EXPECT_FALSE(make());
    EXPECT_THAT(messages(shown).value(0).toStdString(), HasSubstr("verschoben, ersetzt oder gelöscht"));
    EXPECT_TRUE(kept().isEmpty()); // an empty folder would count as a backup
    EXPECT_EQ(settings.GetString(u"LastBackupDate"_s), QString());
}

TEST_F(Backups, OfDamagedDatabasesReplaceNoSoundOnes)
{
    makeOn({u"2024-01-01"_s, u"2024-01-02"_s, u"2024-01-03"_s});
    mOpenDatabase::Close_All();
    damage(u"t.sdb"_s, u"idx_land_Firma_id"_s);
    Session::current().business = mOpenDatabase::Open_Database_Local(path(), errors);
    settings.SetInteger(u"BackupVersions"_s, 3);
    QStringList told;
    Session::current().ask = [&](const Question &question) {
        told << question.message;
        return Answer::Ok;
    };
    EXPECT_TRUE(make()) << cErrorLog::LogToString(shown).toStdString();
    EXPECT_EQ(kept().size(), 4);
    EXPECT_THAT(told.value(0).toStdString(), HasSubstr("scheint fehlerhaft"));

    // Only its index is lost: a duplicate is sound again.
    QStringList log;
    Database &damaged = *Session::current().business;
    EXPECT_TRUE(mDatabaseZephon::SQLIteDuplicateDB(damaged, path(u"heil.sdb"_s), true, log, errors))
        << said();
    Session::current().business = mOpenDatabase::Open_Database_Local(path(u"heil.sdb"_s), errors);
    EXPECT_THAT(mDatabaseZephon::SQLiteIntegrityCheck(*Session::current().business, false),
                ElementsAre(u"ok"_s));
}
