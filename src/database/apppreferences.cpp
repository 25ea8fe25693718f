#include "database/apppreferences.h"

#include "database/database.h"

QString appPreference(Database &database, const QString &key)
{
    const QStringList values =
        database.select(u"SELECT value FROM _SYS_APP_PREFERENCES WHERE key = ?"_s, {key}).texts();
    return values.size() == 1 ? values.first() : QString();
}

bool setAppPreference(Database &database, const QString &key, const QString &value)
{
    return database.execute(u"DELETE FROM _SYS_APP_PREFERENCES WHERE key = ?"_s, {key}) &&
           (value.isEmpty() ||
            database.execute(u"INSERT INTO _SYS_APP_PREFERENCES (key, value) VALUES (?, ?)"_s, {key, value}));
}
