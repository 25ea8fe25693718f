// An empty business database in memory, open as the one that is worked on, for the firm 1 and the user 1.
#pragma once

#include "core/session.h"
#include "database/context.h"
#include "database/schema.h"
#include "database/transaction.h"

#include <gmock/gmock.h>

struct BusinessDatabase : testing::Test {
    ErrorList errors;
    iQueryContext context{1, 1};

    BusinessDatabase()
    {
        Session::current().business = Database::open(u":memory:"_s, {}, Database::Create, errors);
        Transaction transaction(context.GetDB(), errors);
        mOpenDatabase::CreateTablesSQLite(context.GetDB(), errors);
        transaction.commit();
    }
    ~BusinessDatabase() override { Session::current().business.reset(); }

    // For the message of a failed expectation: EXPECT_TRUE(record.Save(errors)) << said();
    std::string said() const { return cErrorLog::LogToString(errors).toStdString(); }
};
