// What becomes of the records when the program is killed, the disk is full or someone else saves as well.
#include "persistence/lookup.h"
#include "support/failures.h"

#include <QTemporaryDir>
#include <chrono>
#include <gmock/gmock.h>
#include <thread>

namespace {

// A sheet whose text is repeated in three parts: all are saved, or none.
class cPart : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;
    RowId sheet = 0;
    QString text;
    const FieldTable &fields() const override
    {
        static const FieldTable table("PART", "",
                                      {field<&cPart::sheet>("Sheet"), field<&cPart::text>("Text")}, OfNobody);
        return table;
    }
};

class cSheet : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;
    QString text;
    const FieldTable &fields() const override
    {
        static const FieldTable table("SHEET", "Text", {field<&cSheet::text>("Text")}, OfNobody);
        return table;
    }

protected:
    bool NewInsertCascade(ErrorList &errors) override
    {
        for (int i = 0; i < 3; ++i) {
            cPart part(context());
            part.sheet = GetRowID();
            part.text = text;
            if (!part.Save(errors))
                return false;
        }
        return true;
    }
};

struct Failures : testing::Test {
    QTemporaryDir folder;
    ErrorList errors;
    const QString path = folder.filePath(u"t.sdb"_s);

    void SetUp() override
    {
        const auto database = Database::open(path, {}, Database::Create, errors);
        ASSERT_TRUE(database);
        database->select(u"PRAGMA journal_mode = WAL"_s);
        for (const char *table :
             {"SHEET(%1 Text)", "PART(%1 Sheet, Text)", "_SYS_APP_PREFERENCES(%1 key, value)"}) {
            ASSERT_TRUE(database->execute(
                u"CREATE TABLE "_s +
                QString::fromLatin1(table).arg(u"_rowid INTEGER PRIMARY KEY, _timestamp, _version,"_s)));
        }
    }
    iQueryContext open()
    {
        return iQueryContext(0, 1, Database::open(path, {}, Database::ReadWrite, errors));
    }
    static bool save(const iQueryContext &context, const QString &text, ErrorList &list)
    {
        cSheet sheet(context);
        sheet.text = text;
        return sheet.Save(list);
    }
    // How many there are; none is a half one.
    static qint64 sheets(const iQueryContext &context)
    {
        const Rows rows = context.GetDB().select(
            u"SELECT (SELECT COUNT(*) FROM PART WHERE Sheet = s._rowid AND Text = s.Text) n FROM SHEET s"_s);
        EXPECT_TRUE(rows.ok());
        for (const Rows::Row row : rows)
            EXPECT_EQ(row.integer(u"n"_s), 3);
        EXPECT_EQ(context.GetDB().select(u"SELECT 1 FROM PART"_s).size(), rows.size() * 3);
        EXPECT_EQ(context.GetDB().select(u"PRAGMA integrity_check"_s).texts(), QStringList{u"ok"_s});
        return rows.size();
    }
};

} // namespace

TEST_F(Failures, KilledProgramsLeaveEveryFinishedRecordAndNoHalfOne)
{
    for (int round = 0; round < 10; ++round) {
        const qint64 before = sheets(open());
        int finished[2];
        ASSERT_EQ(pipe(finished), 0);
        Child saving([&] {
            const iQueryContext context = open();
            while (save(context, QString(3000, u'x'), errors) && write(finished[1], "x", 1) == 1) {
            }
            return false;
        });
        close(finished[1]);
        std::this_thread::sleep_for(std::chrono::milliseconds(5 + round * 4));
        saving.kill();
        qint64 reported = 0;
        for (char one; read(finished[0], &one, 1) == 1;)
            ++reported;
        close(finished[0]);
        // The last one may have been saved without a word.
        EXPECT_THAT(sheets(open()) - before, testing::AnyOf(reported, reported + 1));
    }
}

TEST_F(Failures, OneOfTwoProgramsWins)
{
    const iQueryContext context = open();
    ASSERT_TRUE(save(context, u"a"_s, errors));
    for (int round = 0; round < 10; ++round) {
        cSheet mine(context);
        ASSERT_TRUE(mine.Load(1, errors));
        int go[2], loaded[2];
        ASSERT_TRUE(pipe(go) == 0 && pipe(loaded) == 0);
        char signal = 'x';
        Child other([&] {
            cSheet theirs(open());
            const bool ready = theirs.Load(1, errors) && write(loaded[1], &signal, 1) == 1;
            theirs.text = u"other"_s;
            return ready && read(go[0], &signal, 1) == 1 && theirs.Save(errors);
        });
        ASSERT_EQ(read(loaded[0], &signal, 1), 1);
        ASSERT_EQ(write(go[1], &signal, 1), 1);
        mine.text = u"mine"_s;
        errors.clear();
        const bool saved = mine.Save(errors);
        EXPECT_NE(saved, other.succeeded());
        if (!saved) {
            EXPECT_THAT(
                errors.last().msg.toStdString(),
                testing::HasSubstr("bereits von einem anderen Benutzer oder Prozess geändert/gelöscht"));
        }
        cSheet now(context);
        ASSERT_TRUE(now.Load(1, errors));
        EXPECT_EQ(now.text, saved ? u"mine"_s : u"other"_s);
        EXPECT_EQ(now.GetVersion(), round + 2);
        for (const int end : {go[0], go[1], loaded[0], loaded[1]})
            close(end);
    }
}

TEST_F(Failures, AFullDiskLeavesWhatWasSaved)
{
    const iQueryContext context = open();
    ASSERT_TRUE(save(context, u"a"_s, errors));
    qint64 saved = 1;
    {
        const FullDisk full(200000);
        while (saved < 100 && save(context, QString(3000, u'x'), errors))
            ++saved;
        EXPECT_LT(saved, 100);
        EXPECT_FALSE(errors.isEmpty());
        // Nor is anything kept of a transaction that goes on after a failure.
        Transaction many(context.GetDB(), errors);
        for (int i = 0; i < 100; ++i)
            save(context, QString(3000, u'x'), errors);
        EXPECT_FALSE(many.commit());
    }
    EXPECT_EQ(sheets(context), saved);
    EXPECT_TRUE(save(context, u"b"_s, errors));
    EXPECT_EQ(sheets(open()), saved + 1);
}
