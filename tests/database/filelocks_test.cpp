#include "database/filelocks.h"
#include "files.h"

#include <QDir>
#include <sys/stat.h>

// Those of this program, as the system lists them for each of its open files.
static qsizetype locksOf(const QString &path)
{
    struct stat item;
    if (stat(path.toUtf8().constData(), &item) != 0)
        return -1;
    qsizetype locks = 0;
    for (const QString &handle : QDir(u"/proc/self/fdinfo"_s).entryList(QDir::Files)) {
        QFile file(u"/proc/self/fdinfo/"_s + handle);
        if (file.open(QFile::ReadOnly))
            locks += file.readAll().count(':' + QByteArray::number(quint64(item.st_ino)) + ' ');
    }
    return locks;
}

// A file dialog opens what it lists, and somebody attaches or copies the database itself.
TEST_F(DatabaseFiles, StayLockedWhenSomethingElseReadsThem)
{
    auto database = create();
    ASSERT_TRUE(database && database->execute(u"INSERT INTO LAND (Name) VALUES ('Ägypten')"_s)) << said();
    const QStringList names{u"t.sdb"_s, u"t.sdb-shm"_s};
    for (const QString &name : names) {
        const qsizetype before = locksOf(path(name));
        EXPECT_GT(before, 0) << name.toStdString();
        EXPECT_NE(content(name), "nichts");
        EXPECT_EQ(locksOf(path(name)), before) << name.toStdString();
    }
    // Several connections share them until the last one ends.
    auto second = Database::open(path(), {}, Database::ReadOnly, errors);
    ASSERT_TRUE(second && second->select(u"SELECT 1 FROM LAND"_s).ok()) << said();
    database.reset();
    EXPECT_GT(locksOf(path()), 0);
    second.reset();
    EXPECT_EQ(locksOf(path()), 0);
}

// Each program has locks of its own.
TEST_F(DatabaseFiles, HaveRowsThatOneProgramWorksOn)
{
    ASSERT_TRUE(create()) << said();
    RowLocks other;
    {
        RowLocks own;
        EXPECT_TRUE(own.lock(path(), 7) && own.lock(path(), 8));
        EXPECT_FALSE(own.lock(path(), 7) || other.lock(path(), 7));
        EXPECT_TRUE(other.lock(path(), 9) && own.unlock(7) && other.lock(path(), 7));
        EXPECT_FALSE(own.unlock(7) || other.lock(path(), 8));
    }
    EXPECT_TRUE(other.lock(path(), 8)); // its program has ended
}

TEST_F(DatabaseFiles, AreInUseOnlyWhenSomebodyWorksWithThem)
{
    auto database = create();
    ASSERT_TRUE(database) << said();
    EXPECT_TRUE(isInUse(path()) && !openAlone(path()));
    const QString other = path(u"hart.sdb"_s);
    ASSERT_EQ(link(path().toUtf8().constData(), other.toUtf8().constData()), 0);
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(mOpenDatabase::Open_Database_Local(other, errors));
        EXPECT_THAT(said(), testing::HasSubstr("unter einem anderen Namen verwendet"));
        errors.clear();
        write(u"hart.sdb-shm"_s, "x"); // of a program that has crashed there
    }
    database.reset();
    const auto alone = openAlone(path());
    EXPECT_TRUE(alone && !isInUse(path())) << "A program that starts waits for another one that does";
}
