#include "database/serverconnection.h"

#include "core/numbers.h"

#include <QStringList>

static QString connectionText(const QString &name, const QStringList &parts)
{
    return (name.isEmpty() ? QString() : name + u'@') + parts.join(u':');
}

void cCubeSQLServerConnection::Clear()
{
    *this = {.serverVersion = serverVersion};
}

QString cCubeSQLServerConnection::GetConnectionString() const
{
    if (host.isEmpty() || user.isEmpty() || password.isEmpty() || database.isEmpty())
        return {};
    return connectionText(name, {host, QString::number(port), user, password, database});
}

QString cCubeSQLServerConnection::GetStoredConnectionString() const
{
    if (GetShortConnectionStringWithDB().isEmpty())
        return {};
    return connectionText(name, {host, QString::number(port), user, QString(), database});
}

QString cCubeSQLServerConnection::GetShortConnectionString() const
{
    if (host.isEmpty() || user.isEmpty())
        return {};
    return connectionText(name, {host, QString::number(port), user});
}

QString cCubeSQLServerConnection::GetShortConnectionStringWithDB() const
{
    if (host.isEmpty() || user.isEmpty() || database.isEmpty())
        return {};
    return connectionText(name, {host, QString::number(port), user, database});
}

QString cCubeSQLServerConnection::GetDatabaseName() const
{
    return GetShortConnectionStringWithDB().section(u':', -1);
}

void cCubeSQLServerConnection::SetConnectionString(const QString &text)
{
    Clear();
    if (text.contains(u'@'))
        name = text.section(u'@', 0, 0);
    const QString rest = text.contains(u'@') ? text.section(u'@', 1, 1) : text;
    host = rest.section(u':', 0, 0);
    port = mString::iVal(rest.section(u':', 1, 1));
    user = rest.section(u':', 2, 2);
    password = rest.section(u':', 3, 3);
    database = rest.section(u':', 4, 4);
}
