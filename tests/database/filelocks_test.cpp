#include "files.h"

#include <sys/stat.h>

// As the system lists them, whoever holds them.
static qsizetype locksOf(const QString &path)
{
    struct stat item;
    QFile all(u"/proc/locks"_s);
    if (stat(path.toUtf8().constData(), &item) != 0 || !all.open(QFile::ReadOnly))
        return -1;
    return all.readAll().count(':' + QByteArray::number(quint64(item.st_ino)) + ' ');
}

// A file dialog opens what it lists, and somebody attaches or copies the database itself.
TEST_F(DatabaseFiles, StayLockedWhenSomethingElseReadsThem)
{
    auto database = create();
    ASSERT_TRUE(database && database->execute(u"INSERT INTO LAND (Name) VALUES ('Ägypten')"_s)) << said();
    const QStringList names{u"t.sdb"_s, u"t.sdb-shm"_s};
    for (const QString &name : names) {
        EXPECT_GT(locksOf(path(name)), 0) << name.toStdString();
        EXPECT_NE(content(name), "nichts");
        EXPECT_GT(locksOf(path(name)), 0) << name.toStdString();
    }
    // Several connections share them until the last one ends.
    auto second = Database::open(path(), {}, Database::ReadOnly, errors);
    ASSERT_TRUE(second && second->select(u"SELECT 1 FROM LAND"_s).ok()) << said();
    database.reset();
    EXPECT_GT(locksOf(path()), 0);
    second.reset();
    EXPECT_EQ(locksOf(path()), 0);
}
