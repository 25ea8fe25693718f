#include "business/users/firstrun.h"

#include "business/users/benutzer.h"

bool mOpenDatabase::InitFirstRun(ErrorList &errors)
{
    const iQueryContext context;
    if (cBenutzer::GetValueRowID(context, u"admin"_s) != 0)
        return true;
    cBenutzer administrator(context);
    administrator.benutzername = u"Administrator"_s;
    administrator.namenszeichen = u"admin"_s;
    if (administrator.LoadZugriff(errors)) {
        administrator.EnableAccessAll();
        if (administrator.Save(errors))
            return true;
    }
    fail(errors, u"Der Benutzer 'Administrator' konnte nicht angelegt werden!"_s);
    return fail(errors, u"Die Datenbank konnte nicht initialisiert werden."_s);
}
