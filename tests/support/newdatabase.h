// An empty database for one test: in memory, or on a server when TESTS_ON_SERVER is set.
#pragma once

#include "database/opendatabase.h"
#include "database/server.h"
#include "support/databaseserver.h"

inline std::shared_ptr<Database> newDatabase(ErrorList &errors)
{
    if (qEnvironmentVariableIsEmpty("TESTS_ON_SERVER"))
        return Database::open(u":memory:"_s, {}, Database::Create, errors);
    static DatabaseServer server;
    static int number = 0;
    const QString name = u"T%1"_s.arg(++number);
    const auto file = Database::open(server.path(name), {}, Database::Create, errors);
    EXPECT_TRUE(file && file->execute(u"PRAGMA journal_mode = WAL"_s) && file->execute(u"CREATE TABLE x(a)"_s) &&
                file->execute(u"DROP TABLE x"_s));
    auto database = std::make_shared<CubeSQLServer>(server.connection(name));
    EXPECT_TRUE(database->connect(errors) && database->openDatabase(errors))
        << cErrorLog::LogToString(errors).toStdString();
    return database;
}
