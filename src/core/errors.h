// Ordinary failures are entries in a list that the caller hands in; exceptions are for broken invariants.
#pragma once

#include "core/types.h"

#include <QDateTime>
#include <QList>
#include <stdexcept>

struct cErrorLog {
    QString id; // the database's or the file system's code, else empty
    QString msg;
    int line = 0; // of a script, with the faulty part's place in it
    int selStart = 0;
    int selLenght = 0;
    QDateTime timeStamp;

    explicit cErrorLog(const QString &message, int line = 0);
    cErrorLog(const QString &id, const QString &message);

    static QString LogToString(const QList<cErrorLog> &errors);
};

using ErrorList = QList<cErrorLog>;

// Adds a message and answers false, so that a failing operation can end with it.
bool fail(ErrorList &errors, const QString &message);
bool fail(ErrorList &errors, int code, const QString &message);

class SystemException : public std::exception {
public:
    explicit SystemException(const QString &message) : m_message(message), m_utf8(message.toUtf8()) {}
    const QString &message() const { return m_message; }
    const char *what() const noexcept override { return m_utf8.constData(); }

private:
    QString m_message;
    QByteArray m_utf8;
};

class TransactionException : public SystemException {
public:
    enum Type { Begin, Commit, Rollback };
    explicit TransactionException(int type);
    int type;
};

class DatabaseException : public SystemException {
public:
    enum Type { Load, Insert, Update, Delete, Changed };
    explicit DatabaseException(int type);
    int type;
};

// A constant or variable of an expression under a name that is refused.
class IllegalNameException : public SystemException {
public:
    IllegalNameException() : SystemException({}) {}
};
