#include "business/masterdata/kostenstelle.h"
#include "content/runoverrows.h"
#include "database/files.h"
#include "database/maintenance.h"
#include "support/failures.h"

#include <sys/syscall.h>

static std::function<void(int file)> onFlush;

// In place of the system's.
extern "C" int fdatasync(int file)
{
    if (onFlush)
        onFlush(file);
    return int(syscall(SYS_fdatasync, file));
}

namespace {

// Many cost centres in a file are changed, and something else with each of them.
struct ManyInAFile : DatabaseFiles {
    static constexpr int count = 300;
    const iQueryContext context{1, 1};
    std::vector<RowId> rows;

    void SetUp() override
    {
        Session::current().business = create();
        ASSERT_TRUE(Session::current().business) << said();
        Transaction transaction(context.GetDB(), errors);
        for (int i = 0; i < count; ++i) {
            cKostenstelle one(context);
            one.firma_id = 1;
            one.name = u"alt %1"_s.arg(i);
            ASSERT_TRUE(one.Save(errors)) << said();
            rows.push_back(one.GetRowID());
        }
        ASSERT_TRUE(transaction.commit());
    }
    bool change(const std::function<void()> &withEach = {})
    {
        return runOverRecords<cKostenstelle>(context, rows, {}, [&](cKostenstelle &one, ErrorList &failures) {
            one.name.replace(u"alt"_s, u"neu"_s);
            const bool saved = one.Save(failures);
            if (withEach)
                withEach();
            return saved && context.GetDB().execute(u"INSERT INTO LAND (Name) VALUES (?)"_s, {one.name});
        });
    }
    void execute(const QString &sql) { ASSERT_TRUE(context.GetDB().execute(sql)); }
    // How many are changed in this file, whole.
    int changedIn(const QString &name)
    {
        const auto database = mOpenDatabase::Open_Database_Local(path(name), errors);
        if (!database || mDatabaseZephon::SQLiteIntegrityCheck(*database, false) != QStringList{u"ok"_s})
            return -1;
        const QStringList changed =
            database->select(u"SELECT Name FROM KOSTENSTELLE WHERE Name LIKE 'neu%' ORDER BY Name"_s).texts();
        EXPECT_EQ(changed, database->select(u"SELECT Name FROM LAND ORDER BY Name"_s).texts());
        return int(changed.size());
    }
};

} // namespace

// The disk holds what was flushed to it, and nothing else.
TEST_F(ManyInAFile, SurviveAPowerCutAfterTheRun)
{
    std::map<QString, QByteArray> disk;
    int flushes = 0;
    onFlush = [&](int file) {
        const QString name = QFileInfo(u"/proc/self/fd/%1"_s.arg(file)).symLinkTarget();
        disk[QFileInfo(name).fileName()] = content(QFileInfo(name).fileName());
        ++flushes;
    };
    for (const bool isRead : {false, true}) { // by another program, which holds up checkpoints
        const auto other = mOpenDatabase::Open_File(path(), Database::ReadOnly, errors);
        if (isRead)
            other->execute(u"BEGIN"_s);
        ASSERT_EQ(other->select(u"SELECT 1 FROM LAND"_s).size(), 0);
        disk[u"t.sdb"_s] = content(u"t.sdb"_s);
        flushes = 0;
        EXPECT_TRUE(change());
        EXPECT_LT(flushes, count / 3);
        for (const auto &[name, bytes] : disk)
            write(QString(name).replace(u"t.sdb"_s, u"danach.sdb"_s), bytes);
        EXPECT_EQ(changedIn(u"danach.sdb"_s), count) << said();

        execute(u"UPDATE KOSTENSTELLE SET Name = replace(Name, 'neu', 'alt')"_s);
        execute(u"DELETE FROM LAND"_s);
    }
    onFlush = {};
}

// What is lost are the latest at most, and none in part.
TEST_F(ManyInAFile, SurviveTheEndOfTheProgram)
{
    Session::current().business.reset();
    constexpr int written = 100, last = 200;
    Child program([&] {
        Session::current().business = mOpenDatabase::Open_Database_Local(path(), errors);
        int begun = 0;
        return change([&] {
            if (++begun == written)
                usleep(100'000); // longer than a transaction waits for more
            if (begun == last)
                ::kill(getpid(), SIGKILL);
        });
    });
    EXPECT_FALSE(program.succeeded());
    const int changed = changedIn(u"t.sdb"_s);
    EXPECT_GE(changed, written) << said();
    EXPECT_LT(changed, last);
}
