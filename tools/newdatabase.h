// Makes a database that comes with the program. An older one stays until the new one is complete.
#pragma once

#include "database/transaction.h"

#include <QDebug>
#include <QDir>

// Throws SystemException when something is wrong.
template <typename Fill>
void fillDatabase(const QString &path, Fill fill)
{
    ErrorList errors;
    const std::shared_ptr<Database> database = Database::open(path, {}, Database::Create, errors);
    if (!database)
        throw SystemException(cErrorLog::LogToString(errors));
    Transaction transaction(*database, errors);
    fill(database);
    if (!transaction.commit())
        throw SystemException(cErrorLog::LogToString(errors));
}

// Answers the exit code of the program.
template <typename Fill>
int makeDatabase(const QString &path, Fill fill)
{
    const QString unfinished = path + u".neu"_s;
    QDir().mkpath(QFileInfo(path).path());
    QFile::remove(unfinished);
    try {
        fillDatabase(unfinished, fill);
    } catch (const SystemException &failure) {
        qWarning().noquote() << failure.message();
        QFile::remove(unfinished);
        return 1;
    }
    // Everybody who starts the program reads it.
    using F = QFileDevice;
    QFile::setPermissions(unfinished, F::ReadOwner | F::WriteOwner | F::ReadGroup | F::ReadOther);
    QFile::remove(path);
    return QFile::rename(unfinished, path) ? 0 : 1;
}
