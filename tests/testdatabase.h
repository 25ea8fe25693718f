// An empty business database, open as the one that is worked on, for the firm 1 and the user 1.
#pragma once

#include "core/session.h"
#include "database/context.h"
#include "database/schema.h"
#include "database/transaction.h"
#include "support/newdatabase.h"
#include "support/triggers.h"

#include <gmock/gmock.h>

struct BusinessDatabase : testing::Test {
    ErrorList errors;
    iQueryContext context{1, 1};
    const Session before = Session::current(); // comes back at the end

    BusinessDatabase()
    {
        Session::current().business = newDatabase(errors);
        enableTriggers(context.GetDB());
        Transaction transaction(context.GetDB(), errors);
        mOpenDatabase::CreateTablesSQLite(context.GetDB(), errors);
        transaction.commit();
    }
    ~BusinessDatabase() override { Session::current() = before; }

    void execute(const QString &sql, const QVariantList &values = {})
    {
        ASSERT_TRUE(context.GetDB().execute(sql, values)) << context.GetDB().errorMessage().toStdString();
    }
    QStringList selected(const QString &sql) { return context.GetDB().select(sql).texts(); }

    // What was said against records, without their table and row, and without what the database adds. The
    // next ones start anew.
    QStringList reasons()
    {
        QStringList result;
        for (const cErrorLog &error : std::exchange(errors, {})) {
            const qsizetype place = error.msg.indexOf(u"): ");
            if (!error.msg.startsWith(u"Datenbankfehler"))
                result << (place < 0 ? error.msg : error.msg.mid(place + 3));
        }
        return result;
    }

    // For the message of a failed expectation: EXPECT_TRUE(record.Save(errors)) << said();
    std::string said() const { return cErrorLog::LogToString(errors).toStdString(); }
};
