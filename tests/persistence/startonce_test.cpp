#include "persistence/startonce.h"

#include "testdatabase.h"

using namespace cBLFunctions;

struct StartOnce : BusinessDatabase {};

TEST_F(StartOnce, IsForgottenWithItsOwnMarkOnly)
{
    Database &database = context.GetDB();
    EXPECT_FALSE(StartupInitOnce(context));
    database.execute(u"INSERT INTO _SYS_APP_PREFERENCES (key) VALUES ('InitOnce_2')"_s);
    EXPECT_FALSE(StartupInitOnce(context));
    EXPECT_TRUE(StartupSetInitOnce(database, errors) && StartupSetInitOnce(database, errors)) << said();
    EXPECT_TRUE(StartupInitOnce(context));
    {
        Transaction given(database, errors); // goes on, and may still be taken back
        StartupDeleteInitOnce(database);
        EXPECT_TRUE(database.inTransaction());
        EXPECT_FALSE(StartupInitOnce(context));
    }
    EXPECT_TRUE(StartupInitOnce(context));
    StartupDeleteInitOnce(database);
    EXPECT_EQ(database.select(u"SELECT key FROM _SYS_APP_PREFERENCES WHERE key LIKE 'InitOnce%'"_s).texts(),
              QStringList{u"InitOnce_2"_s});
}
