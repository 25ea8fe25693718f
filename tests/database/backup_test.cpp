#include "core/datetime.h"
#include "database/backup.h"
#include "database/duplicate.h"
#include "database/maintenance.h"
#include "files.h"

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
    for (const QString &name : {u"2024-01-01 10-00-00"_s, u"2024-01-02 10-00-00"_s, u"2024-01-03 10-00-00"_s,
                                u"2024-13-01 10-00-00"_s, u"2023"_s})
        QDir(place).mkpath(name + u"/Unterordner"_s);
    settings.SetInteger(u"BackupVersions"_s, 0); // three at least
    ASSERT_TRUE(make()) << cErrorLog::LogToString(shown).toStdString();
    const QStringList names = kept();
    ASSERT_EQ(names.size(), 5);
    EXPECT_THAT(names.first(4), ElementsAre(u"2023"_s, u"2024-01-02 10-00-00"_s, u"2024-01-03 10-00-00"_s,
                                            u"2024-13-01 10-00-00"_s));
    EXPECT_TRUE(mOpenDatabase::Open_Database_Local(place + u'/' + names.last() + u"/t.sdb"_s, errors))
        << said();
    EXPECT_FALSE(CheckBackupTime(settings));
}

// Whoever looked something up in an old backup may have gone on working with it.
TEST_F(Backups, AreNotDeletedWhileSomebodyWorksWithThem)
{
    const QString inUse = u"Sicherung/2024-01-01 10-00-00/t.sdb"_s;
    for (const QString &name : {u"2024-01-01 10-00-00"_s, u"2024-01-02 10-00-00"_s, u"2024-01-03 10-00-00"_s,
                                u"2024-01-04 10-00-00"_s}) {
        QDir(place).mkpath(name);
        create(u"Sicherung/"_s + name + u"/t.sdb"_s);
    }
    settings.SetInteger(u"BackupVersions"_s, 3);
    Session::current().business = mOpenDatabase::Open_Database_Local(path(inUse), errors);
    ASSERT_TRUE(Session::current().business) << said();
    QStringList told;
    Session::current().ask = [&](const Question &question) {
        told << question.message;
        return Answer::Ok;
    };
    EXPECT_FALSE(make());
    EXPECT_THAT(told.value(0).toStdString(), HasSubstr("innerhalb des definierten Backup-Ordners"));
    EXPECT_THAT(messages(shown).value(0).toStdString(), HasSubstr("direkt mit einem Backup"));
    EXPECT_EQ(kept().size(), 4);
    EXPECT_TRUE(QFile::exists(path(inUse)));
}

TEST_F(Backups, MadeWithAWrongClockStay)
{
    for (int day = 1; day < 5; ++day)
        QDir(place).mkpath(u"2999-01-0%1 10-00-00"_s.arg(day));
    settings.SetInteger(u"BackupVersions"_s, 3);
    ASSERT_TRUE(make()) << cErrorLog::LogToString(shown).toStdString();
    ASSERT_EQ(kept().size(), 3);
    EXPECT_TRUE(QFile::exists(place + u'/' + kept()[0] + u"/t.sdb"_s));
}

// They share a folder when one is a copy of the other.
TEST_F(Backups, OfOtherDatabasesStay)
{
    int day = 0; // the program was killed on the second one
    for (const QString &file : {u"andere.sdb"_s, u"t.sdb.neu"_s, u"t.sdb"_s, u"t.sdb"_s, u"t.sdb"_s}) {
        const QString name = u"Sicherung/2024-01-0%1 10-00-00/"_s.arg(++day);
        QDir(folder.path()).mkpath(name);
        write(name + file, "x");
    }
    settings.SetInteger(u"BackupVersions"_s, 3);
    ASSERT_TRUE(make()) << cErrorLog::LogToString(shown).toStdString();
    EXPECT_EQ(kept().size(), 4);
    EXPECT_TRUE(kept().contains(u"2024-01-01 10-00-00"_s));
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
    for (const QString &name : {u"2024-01-01 10-00-00"_s, u"2024-01-02 10-00-00"_s, u"2024-01-03 10-00-00"_s})
        QDir(place).mkpath(name);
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
