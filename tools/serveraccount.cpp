// Sets up a server for databases: the folder of a host and an account on it.
//
//     serveraccount HOST FOLDER USER     reads the password from the standard input
#include "core/installation.h"
#include "database/server.h"

#include <QCoreApplication>
#include <QDir>
#include <QTextStream>

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() != 4) {
        qInfo("serveraccount HOST FOLDER USER");
        return 2;
    }
    const QString folder = QDir(arguments[2]).absolutePath();
    const QString password = QTextStream(stdin).readLine();
    ErrorList errors;
    if (QDir().mkpath(folder) && CubeSQLServer::addAccount(folder, arguments[3], password, errors) &&
        installation::setServerFolder(arguments[1], folder, errors)) {
        qInfo().noquote() << installation::settingsFile();
        return 0;
    }
    qWarning().noquote() << cErrorLog::LogToString(errors);
    return 1;
}
