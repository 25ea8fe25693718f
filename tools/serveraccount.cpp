// Lets a user log in to a server for databases, or gives him a new password.
//
//     serveraccount FOLDER USER     reads the password from the standard input
#include "serveraccounts.h"

#include <QCoreApplication>
#include <QTextStream>

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() != 3 || arguments[2].isEmpty()) {
        qInfo("serveraccount FOLDER USER");
        return 2;
    }
    const QString password = QTextStream(stdin).readLine();
    ErrorList errors;
    if (password.isEmpty())
        fail(errors, u"Ohne Kennwort kommt niemand auf den Server!"_s);
    else if (addAccount(arguments[1], arguments[2], password, errors))
        return 0;
    qWarning().noquote() << cErrorLog::LogToString(errors);
    return 1;
}
