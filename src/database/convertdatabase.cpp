#include "database/convertdatabase.h"

#include "core/numbers.h"
#include "core/session.h"
#include "database/apppreferences.h"
#include "database/database.h"
#include "database/schema.h"

int mConvertDatabase::SchemaVersion(Database &database)
{
    return mString::iVal(appPreference(database, u"SchemaVersion"_s));
}

int mConvertDatabase::PrintFormVersion(Database &database)
{
    return mString::iVal(appPreference(database, u"PrintFormUpdate"_s));
}

bool mConvertDatabase::SetPrintFormVersion(Database &database, ErrorList &errors)
{
    return setAppPreference(database, u"PrintFormUpdate"_s, QString::number(printFormUpdate)) ||
           database.addError(errors);
}

bool mConvertDatabase::ValidateSchema_Template()
{
    Database &templates = *Session::current().templates;
    const int version = SchemaVersion(templates);
    if (version >= 1 && version <= schemaVersion)
        return true;
    const bool newer = version > schemaVersion;
    ErrorList errors;
    fail(errors,
         u"Die Datenbank %1 hat eine %2 Schemaversion als diese Programmversion bearbeitet kann!"_s.arg(
             templates.name(), newer ? u"höhere"_s : u"kleinere"_s));
    fail(errors,
         (newer ? u"Die Datenbank wurde bereits in einen höheren Versionsstand konvertiert!"_s
                : u"Die Datenbank besitzt einen zu niedrigen Versionsstand, welcher nicht konvertiert "
                  "werden kann!"_s) +
             u" Sie benötigen ein Update dieser Anwendung, um die Vorlagen nutzen zu können."_s);
    Session::current().showErrors(errors);
    return false;
}
