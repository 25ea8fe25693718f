#include "database/convertdatabase.h"

#include "core/numbers.h"
#include "core/session.h"
#include "database/database.h"
#include "database/schema.h"

#include <QFileInfo>

static int storedVersion(Database &database, const QString &key)
{
    const Rows rows = database.select(u"SELECT value FROM _SYS_APP_PREFERENCES WHERE key = ?"_s, {key});
    return rows.size() == 1 ? mString::iVal(rows.first().text(u"value"_s)) : 0;
}

int mConvertDatabase::SchemaVersion(Database &database)
{
    return storedVersion(database, u"SchemaVersion"_s);
}

int mConvertDatabase::PrintFormVersion(Database &database)
{
    return storedVersion(database, u"PrintFormUpdate"_s);
}

bool mConvertDatabase::SetPrintFormVersion(Database &database, ErrorList &errors)
{
    const QString key = u"PrintFormUpdate"_s;
    return (database.execute(u"DELETE FROM _SYS_APP_PREFERENCES WHERE key = ?"_s, {key}) &&
            database.execute(u"INSERT INTO _SYS_APP_PREFERENCES (key, value) VALUES (?, ?)"_s,
                             {key, QString::number(printFormUpdate)})) ||
           database.addError(errors);
}

bool mConvertDatabase::ValidateSchema_Business(ErrorList &errors)
{
    Database &business = *Session::current().business;
    const int version = SchemaVersion(business);
    if (version == schemaVersion)
        return true;
    const bool newer = version > schemaVersion;
    fail(errors,
         u"Die Datenbank %1 hat eine %2 Schemaversion als diese Programmversion bearbeiten kann!"_s.arg(
             QFileInfo(business.path()).fileName(), newer ? u"höhere"_s : u"kleinere"_s));
    return fail(errors, newer
                            ? u"Die Datenbank wurde bereits in einen höheren Versionsstand konvertiert! Sie "
                              "benötigen ein Update dieser Anwendung."_s
                            : u"Die Datenbank besitzt einen zu niedrigen Versionsstand, welcher nicht "
                              "konvertiert werden kann! Die Anwendung wird beendet."_s);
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
             QFileInfo(templates.path()).fileName(), newer ? u"höhere"_s : u"kleinere"_s));
    fail(errors,
         (newer ? u"Die Datenbank wurde bereits in einen höheren Versionsstand konvertiert!"_s
                : u"Die Datenbank besitzt einen zu niedrigen Versionsstand, welcher nicht konvertiert "
                  "werden kann!"_s) +
             u" Sie benötigen ein Update dieser Anwendung, um die Vorlagen nutzen zu können."_s);
    Session::current().showErrors(errors);
    return false;
}
