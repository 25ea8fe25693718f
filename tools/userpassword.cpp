// Gives a user a new password, as when the administrator has forgotten his.
//
//     userpassword DATABASE SIGN     reads the password from the standard input; "sys" is the user "System"
#include "business/users/benutzer.h"
#include "core/password.h"
#include "database/opendatabase.h"

#include <QCoreApplication>
#include <QTextStream>

static bool setPassword(const iQueryContext &context, const QString &sign, const QString &password,
                        ErrorList &errors)
{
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
    ErrorList errors;
    const auto database = mOpenDatabase::Open_File(arguments[1], Database::ReadWrite, errors);
    if (database &&
        setPassword(iQueryContext(0, 0, database), arguments[2], QTextStream(stdin).readLine(), errors))
        return 0;
    qWarning().noquote() << cErrorLog::LogToString(errors);
    return 1;
}
