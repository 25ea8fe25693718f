#include "database/origin.h"

#include "database/transaction.h"

#include <QUuid>

static const QString originKey = u"Herkunft"_s;

QString originOf(Database &database)
{
    return database.select(u"SELECT value FROM _SYS_APP_PREFERENCES WHERE key = ?"_s, {originKey})
        .texts()
        .value(0);
}

bool giveOrigin(Database &database, ErrorList &errors)
{
    if (!originOf(database).isEmpty())
        return true;
    Transaction transaction(database, errors);
    if (!transaction.isOpen() || !originOf(database).isEmpty()) // another program was faster
        return transaction.isOpen();
    return (database.execute(u"INSERT INTO _SYS_APP_PREFERENCES (key, value) VALUES (?, ?)"_s,
                             {originKey, QUuid::createUuid().toString(QUuid::WithoutBraces)}) ||
            database.addError(errors)) &&
           transaction.commit();
}

bool forgetOrigin(Database &database)
{
    return database.execute(u"DELETE FROM _SYS_APP_PREFERENCES WHERE key = ?"_s, {originKey});
}
