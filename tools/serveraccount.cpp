// Lets a user log in to a server for databases, or gives him a new password.
//
//     serveraccount FOLDER USER              asks for the password, or reads it from a pipe
//     serveraccount --remove FOLDER USER     he can't log in any more
#include "serveraccounts.h"
#include "typedpassword.h"

#include <QCoreApplication>

static bool changeAccount(const QString &folder, const QString &user, bool removing, ErrorList &errors)
{
    if (removing)
        return removeAccount(folder, user, errors);
    const QString password = typedPassword();
    return password.isEmpty() ? fail(errors, u"Ohne Kennwort kommt niemand auf den Server!"_s)
                              : addAccount(folder, user, password, errors);
}

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    QStringList arguments = application.arguments().mid(1);
    const bool removing = arguments.removeOne(u"--remove"_s);
    if (arguments.size() != 2 || arguments[1].isEmpty()) {
        qInfo("serveraccount [--remove] FOLDER USER");
        return 2;
    }
    ErrorList errors;
    if (changeAccount(arguments[0], arguments[1], removing, errors))
        return 0;
    qWarning().noquote() << cErrorLog::LogToString(errors);
    return 1;
}
