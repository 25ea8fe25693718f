// Gives a user a new password, as when the administrator has forgotten his.
//
//     userpassword DATABASE SIGN     asks for the password, or reads it from a pipe; "sys" is the user
//     "System"
#include "business/users/benutzer.h"
#include "core/password.h"
#include "database/opendatabase.h"
#include "serveraccounts.h"
#include "typedpassword.h"

#include <QCoreApplication>

static bool setPassword(const iQueryContext &context, const QString &sign, const QString &password,
                        ErrorList &errors)
{
    if (password.isEmpty())
        return fail(errors, u"Ohne neues Kennwort bleibt das bisherige!"_s);
    if (sameText(sign, u"sys"))
        return mBenutzer::SetSystemKennwort(context, password, errors);
    cBenutzer user(context);
    if (!user.Load(cBenutzer::GetValueRowID(context, sign), errors))
        return false;
    user.SetKennwort(password);
    return user.Save(errors);
}

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() != 3) {
        qInfo("userpassword DATABASE SIGN");
        return 2;
    }
    // The databases of a server have a key of their own.
    const QString key = serverKeyFile(QFileInfo(arguments[1]).absolutePath());
    if (QFile::exists(key))
        qputenv("REISEKOSTEN_INSTALLATION", key.toUtf8());
    ErrorList errors;
    const auto database = mOpenDatabase::Open_File(arguments[1], Database::ReadWrite, errors);
    if (database && setPassword(iQueryContext(0, 0, database), arguments[2], typedPassword(), errors))
        return 0;
    qWarning().noquote() << cErrorLog::LogToString(errors);
    return 1;
}
