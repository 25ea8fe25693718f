#include "business/users/firstrun.h"

#include "business/users/benutzer.h"

static bool hasAdministrator()
{
    return cBenutzer::GetValueRowID(iQueryContext(), u"admin"_s) != 0;
}

static bool createAdministrator(ErrorList &errors)
{
    const iQueryContext context;
    Transaction transaction(context.GetDB(), errors);
    if (!transaction.isOpen() || hasAdministrator()) // another program was faster
        return transaction.isOpen();
    cBenutzer administrator(context);
    administrator.benutzername = u"Administrator"_s;
    administrator.namenszeichen = u"admin"_s;
    if (!administrator.LoadZugriff(errors))
        return false;
    administrator.EnableAccessAll();
    return administrator.Save(errors) && transaction.commit();
}

bool mOpenDatabase::InitFirstRun(ErrorList &errors)
{
    if (hasAdministrator() || createAdministrator(errors))
        return true;
    fail(errors, u"Der Benutzer 'Administrator' konnte nicht angelegt werden!"_s);
    return fail(errors, u"Die Datenbank konnte nicht initialisiert werden."_s);
}
