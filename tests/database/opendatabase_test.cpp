#include "database/convertdatabase.h"
#include "database/maintenance.h"
#include "database/schema.h"
#include "database/transaction.h"
#include "files.h"
#include "support/failures.h"

#include <QDir>
#include <chrono>
#include <thread>
#include <unistd.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

struct OpenDatabases : DatabaseFiles {};

TEST_F(OpenDatabases, AreCreatedWithTheirLayoutForSeveralUsers)
{
    Session::current().business = create();
    ASSERT_TRUE(Session::current().business) << said();
    EXPECT_EQ(mConvertDatabase::SchemaVersion(*Session::current().business), schemaVersion);
    EXPECT_EQ(mDatabaseZephon::SQLiteJournalMode(), u"wal"_s);
    EXPECT_EQ(mOpenDatabase::databaseFile(), path());
    EXPECT_FALSE(mOpenDatabase::databaseConnectionInfo());
    EXPECT_TRUE(QFile::permissions(path()).testAnyFlags(QFile::ReadGroup | QFile::ReadOther) == false);

    EXPECT_FALSE(create());
    EXPECT_THAT(messages(errors), ElementsAre(u"Die Datei 't.sdb' existiert bereits!"_s));
    Session::current().business.reset();
    // Also one that another program has left for a single user.
    Database::open(path(), {}, Database::ReadWrite, errors)->select(u"PRAGMA journal_mode = DELETE"_s);
    Session::current().business = mOpenDatabase::Open_Database_Local(path(), errors);
    EXPECT_EQ(mDatabaseZephon::SQLiteJournalMode(), u"wal"_s) << said();
}

TEST_F(OpenDatabases, AreEncryptedWithTheKeyOfTheInstallation)
{
    ASSERT_TRUE(create(u"plain.sdb"_s));
    useKey("geheim");
    auto encrypted = create();
#ifndef SQLITE_HAS_CODEC
    EXPECT_FALSE(encrypted);
    EXPECT_FALSE(QFile::exists(path())); // never a plain file instead
    return;
#endif
    ASSERT_TRUE(encrypted) << said();
    encrypted.reset();
    EXPECT_FALSE(content(u"t.sdb"_s).contains("KOSTENSTELLE"));
    EXPECT_TRUE(mOpenDatabase::Open_Database_Local(path(), errors)) << said();
    static QStringList log;
    const auto usual = qInstallMessageHandler(
        [](QtMsgType, const QMessageLogContext &, const QString &line) { log << line; });
    const auto plain = mOpenDatabase::Open_Database_Local(path(u"plain.sdb"_s), errors);
    qInstallMessageHandler(usual);
    ASSERT_TRUE(plain) << said();
    EXPECT_THAT(log, testing::IsEmpty()) << "of the attempt with the key";
    EXPECT_TRUE(plain->logsFailures);
    EXPECT_FALSE(mOpenDatabase::IsEncrypted(*plain));

    useKey("anders");
    EXPECT_FALSE(mOpenDatabase::Open_Database_Local(path(), errors));
    write(u"Installation.json"_s, "kein JSON");
    errors.clear();
    EXPECT_FALSE(create(u"other.sdb"_s));
    EXPECT_THAT(said(), HasSubstr("nicht lesbar"));
    EXPECT_FALSE(QFile::exists(path(u"other.sdb"_s)));
}

TEST_F(OpenDatabases, LeaveWhatTheyCannotUse)
{
    ASSERT_TRUE(create(u"damaged.sdb"_s));
    const QByteArray sound = content(u"damaged.sdb"_s);
    write(u"damaged.sdb"_s, sound.left(150) + QByteArray(sound.size() - 150, '\x7f'));
    write(u"text.sdb"_s, QByteArray(5000, 'x'));
    write(u"empty.sdb"_s, "");
    QDir(folder.path()).mkdir(u"folder.sdb"_s);
    for (const QString &name :
         {u"damaged.sdb"_s, u"text.sdb"_s, u"empty.sdb"_s, u"folder.sdb"_s, u"missing.sdb"_s}) {
        const QByteArray before = content(name);
        errors.clear();
        EXPECT_FALSE(mOpenDatabase::Open_Database_Local(path(name), errors)) << name.toStdString();
        EXPECT_THAT(errors, testing::Not(testing::IsEmpty()));
        EXPECT_EQ(content(name), before) << name.toStdString();
    }
    EXPECT_FALSE(mOpenDatabase::Open_Database_Local({}, errors));

    write(u"truncated.sdb"_s, sound.chopped(sound.size() / 2));
    EXPECT_FALSE(mOpenDatabase::Open_Database_Local(path(u"truncated.sdb"_s), errors));
    EXPECT_THAT(said(), testing::AllOf(HasSubstr("Datensicherung"), testing::Not(HasSubstr("Duplizieren"))))
        << "which needs it open";
}

TEST_F(OpenDatabases, LeaveNoFileWhenTheyCannotBeCreated)
{
    for (const rlim_t size : {0, 5000, 100000}) {
        const FullDisk full(size);
        errors.clear();
        EXPECT_FALSE(create()) << size;
        EXPECT_EQ(errors.last().msg, u"Fehler beim Anlegen der Datenbanktabellen!"_s) << size;
        EXPECT_THAT(said(), HasSubstr("voll")) << size;
        EXPECT_THAT(QDir(folder.path()).entryList({u"t.sdb*"_s}), testing::IsEmpty()) << size;
    }
    EXPECT_TRUE(create());
}

TEST_F(OpenDatabases, AppearWhenTheyAreComplete)
{
    int unfinished = 0;
    for (int i = 0; i < 20; ++i) {
        Child creating([&] { return create() && ::kill(getpid(), SIGKILL) == 0; });
        std::this_thread::sleep_for(std::chrono::milliseconds(i * i / 4)); // some of them early enough
        creating.kill();
        errors.clear();
        const bool exists = QFile::exists(path());
        unfinished += !exists;
        auto database = exists ? mOpenDatabase::Open_Database_Local(path(), errors) : create();
        ASSERT_TRUE(database && mConvertDatabase::SchemaVersion(*database) == schemaVersion) << said();
        database.reset();
        EXPECT_THAT(QDir(folder.path()).entryList({u"t.sdb*"_s}), ElementsAre(u"t.sdb"_s));
        ASSERT_TRUE(QFile::remove(path()));
    }
    EXPECT_GT(unfinished, 2);
}

TEST_F(OpenDatabases, AreCreatedByOneOfSeveralPrograms)
{
    std::vector<std::unique_ptr<Child>> programs;
    for (int i = 0; i < 6; ++i)
        programs.push_back(std::make_unique<Child>([&] { return create() != nullptr; }));
    EXPECT_EQ(std::ranges::count_if(programs, [](const auto &program) { return program->succeeded(); }), 1);
    const auto database = mOpenDatabase::Open_Database_Local(path(), errors);
    ASSERT_TRUE(database) << said();
    EXPECT_EQ(mConvertDatabase::SchemaVersion(*database), schemaVersion);
}

TEST_F(OpenDatabases, SayWhatIsWriteProtected)
{
    ASSERT_TRUE(create());
    constexpr auto all = QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner | QFile::ReadGroup |
                         QFile::WriteGroup | QFile::ExeGroup;
    constexpr auto read = QFile::ReadOwner | QFile::ExeOwner | QFile::ReadGroup | QFile::ExeGroup;
    const auto messageWith = [&](QFile::Permissions ofFile, QFile::Permissions ofFolder) {
        QFile::setPermissions(path(), ofFile);
        QFile::setPermissions(folder.path(), ofFolder);
        // The superuser may write everywhere.
        const uid_t user = geteuid();
        constexpr uid_t nobody = 65534;
        EXPECT_EQ(user == 0 ? seteuid(nobody) : 0, 0);
        errors.clear();
        EXPECT_FALSE(mOpenDatabase::Open_Database_Local(path(), errors));
        EXPECT_EQ(seteuid(user), 0);
        return said();
    };
    EXPECT_THAT(messageWith(read, all), HasSubstr("schreibgeschützt"));
    EXPECT_THAT(messageWith(all, read), HasSubstr("nicht beschreibbar"));
    QFile::setPermissions(folder.path(), all);
}

TEST_F(OpenDatabases, SaveNothingIntoAFileThatIsGone)
{
    const auto database = create();
    ASSERT_TRUE(database);
    Transaction begun(*database, errors);
    ASSERT_TRUE(database->execute(u"INSERT INTO LAND (Name) VALUES ('a')"_s));
    ASSERT_TRUE(QFile::remove(path()));
    EXPECT_FALSE(begun.commit());
    EXPECT_FALSE(Transaction(*database, errors).isOpen());
    EXPECT_THAT(errors, SizeIs(2));
    EXPECT_THAT(said(), HasSubstr("gelöscht"));
}
