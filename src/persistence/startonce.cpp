#include "persistence/startonce.h"

#include "database/context.h"
#include "database/transaction.h"

static const QString onceKey = u"InitOnce_1"_s;

bool cBLFunctions::StartupInitOnce(const iQueryContext &context)
{
    return !context.GetDB()
                .select(u"SELECT 1 FROM _SYS_APP_PREFERENCES WHERE key = ?"_s, {onceKey})
                .isEmpty();
}

bool cBLFunctions::StartupSetInitOnce(Database &database, ErrorList &errors)
{
    Transaction transaction(database, errors);
    return transaction.isOpen() &&
           ((database.execute(u"DELETE FROM _SYS_APP_PREFERENCES WHERE key = ?"_s, {onceKey}) &&
             database.execute(u"INSERT INTO _SYS_APP_PREFERENCES (key) VALUES (?)"_s, {onceKey})) ||
            database.addError(errors)) &&
           transaction.commit();
}

void cBLFunctions::StartupDeleteInitOnce(Database &database)
{
    database.execute(u"DELETE FROM _SYS_APP_PREFERENCES WHERE key = ?"_s, {onceKey});
}
