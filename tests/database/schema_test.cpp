#include "testdatabase.h"

struct Schema : BusinessDatabase {};

TEST_F(Schema, HasItsTablesIndicesAndFirstRows)
{
    Database &db = context.GetDB();
    const auto number = [&](const QString &type) {
        return db
            .select(u"SELECT COUNT(*) n FROM sqlite_master WHERE type = ? AND name NOT LIKE 'sqlite%'"_s,
                    {type})
            .first()
            .integer(u"n"_s);
    };
    EXPECT_EQ(number(u"table"_s), 38) << said();
    EXPECT_EQ(number(u"index"_s), 97);
    EXPECT_THAT(db.select(u"SELECT value FROM _SYS_APP_PREFERENCES ORDER BY _rowid"_s).texts(),
                testing::ElementsAre(u"28"_s, u"7"_s));

    EXPECT_TRUE(mOpenDatabase::DropAllIndicesSQLite(db, errors));
    EXPECT_EQ(number(u"index"_s), 0);
    EXPECT_TRUE(mOpenDatabase::CreateIndizesSQLite(db, errors));
    EXPECT_EQ(number(u"index"_s), 97);
}
