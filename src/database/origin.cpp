#include "database/origin.h"

#include "database/apppreferences.h"
#include "database/transaction.h"

#include <QUuid>

static const QString originKey = u"Herkunft"_s;

QString originOf(Database &database)
{
    return appPreference(database, originKey);
}

bool giveOrigin(Database &database, ErrorList &errors)
{
    if (!originOf(database).isEmpty())
        return true;
    Transaction transaction(database, errors);
    if (!transaction.isOpen() || !originOf(database).isEmpty()) // another program was faster
        return transaction.isOpen();
    return (setAppPreference(database, originKey, QUuid::createUuid().toString(QUuid::WithoutBraces)) ||
            database.addError(errors)) &&
           transaction.commit();
}

bool forgetOrigin(Database &database)
{
    return setAppPreference(database, originKey, {});
}
