// Describes a database on a cubeSQL server. As text: an optional name and "@", then host, port, user,
// password and database, joined by ":".
#pragma once

#include "core/types.h"

class cCubeSQLServerConnection {
public:
    QString name, host;
    int port = 0;
    QString user, password, database;
    QString serverVersion; // "5.6", once a database was opened

    void Clear(); // all but the version

    // Each is empty while a part that it needs is.
    QString GetConnectionString() const;
    QString GetStoredConnectionString() const;      // for files: the password's place stays empty
    QString GetShortConnectionString() const;       // host, port and user
    QString GetShortConnectionStringWithDB() const; // identifies the connection
    QString GetDatabaseName() const;

    void SetConnectionString(const QString &text);
};
