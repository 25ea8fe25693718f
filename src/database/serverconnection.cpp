#include "database/serverconnection.h"

#include "core/numbers.h"

#include <QRegularExpression>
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
    // A user or password with an "@", as in a mail address, is no name: it stands behind host and port.
    static const QRegularExpression hostAndPort(u"^[^:@]*:\\d+:"_s);
    const qsizetype behindName = hostAndPort.match(text).hasMatch() ? 0 : text.indexOf(u'@') + 1;
    name = text.left(behindName).chopped(behindName > 0);
    const QString rest = text.mid(behindName);
    host = rest.section(u':', 0, 0);
    port = mString::iVal(rest.section(u':', 1, 1));
    user = rest.section(u':', 2, 2);
    password = rest.section(u':', 3, 3);
    database = rest.section(u':', 4, 4);
}
