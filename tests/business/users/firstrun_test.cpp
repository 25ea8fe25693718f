#include "business/users/benutzer.h"
#include "business/users/firstrun.h"
#include "database/files.h"
#include "support/failures.h"
#include "testdatabase.h"

struct FirstRun : BusinessDatabase {};

TEST_F(FirstRun, CreatesOneAdministrator)
{
    for (int i = 0; i < 2; ++i)
        EXPECT_TRUE(mOpenDatabase::InitFirstRun(errors)) << said();
    const auto users = cBenutzer::GetList(context, errors);
    ASSERT_EQ(users.size(), 1u);
    EXPECT_EQ(users[0].benutzername, u"Administrator"_s);
    EXPECT_TRUE(users[0].IsAdmin());

    execute(u"DROP TABLE BENUTZERZUGRIFF"_s);
    execute(u"DELETE FROM BENUTZER"_s);
    EXPECT_FALSE(mOpenDatabase::InitFirstRun(errors));
    EXPECT_EQ(errors.last().msg, u"Die Datenbank konnte nicht initialisiert werden."_s);
}

TEST_F(DatabaseFiles, SeveralProgramsMayBeginWithANewDatabase)
{
    ASSERT_TRUE(create()) << said();
    std::vector<std::unique_ptr<Child>> programs;
    for (int i = 0; i < 8; ++i) {
        programs.push_back(std::make_unique<Child>([this] {
            Session::current().business = mOpenDatabase::Open_Database_Local(path(), errors);
            return Session::current().business && mOpenDatabase::InitFirstRun(errors);
        }));
    }
    for (const auto &program : programs)
        EXPECT_TRUE(program->succeeded());
    Session::current().business = mOpenDatabase::Open_Database_Local(path(), errors);
    EXPECT_EQ(cBenutzer::GetList(iQueryContext(), errors).size(), 1u);
}
