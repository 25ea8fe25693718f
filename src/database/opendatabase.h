// Creates, opens and closes databases. Where the business database came from belongs to its connection, so
// that both are always replaced together: set Session::business, and the rest follows.
#pragma once

#include "database/database.h"

class cCubeSQLServerConnection;

namespace mOpenDatabase {

// A new business database with its tables. It appears under its name when it is complete.
std::shared_ptr<Database> Create_Database_Local(const QString &path, ErrorList &errors);
// The same in an empty file that is there already; see NewDatabaseFile.
std::shared_ptr<Database> Fill_Database_File(const QString &path, const QString &key, ErrorList &errors);

// For the use by several programs at once. An encrypted file needs the key of this installation.
std::shared_ptr<Database> Open_Database_Local(const QString &path, ErrorList &errors);
// One of another version stays as it is, to the byte, until then: the user may refuse its conversion.
bool beginUse(Database &database, ErrorList &errors, bool isFirst = true);
std::shared_ptr<Database> Open_Database_Remote(const cCubeSQLServerConnection &connection, ErrorList &errors);

// Any database file: with the key of this installation, else as a plain one.
std::shared_ptr<Database> Open_File(const QString &path, Database::Mode mode, ErrorList &errors);

// "Template.sdb" as Session::templates; false, and without a message, when it is missing.
bool Open_Local_Template(ErrorList &errors);

void Close_Template();
void Close_Business();
void Close_All();

// Of the business database: one is empty or nothing, both when none is open.
QString databaseFile();
QString GetBusinessDBIdent(); // its file, or the connection without its password
const cCubeSQLServerConnection *databaseConnectionInfo();

bool IsEncrypted(Database &database);

} // namespace mOpenDatabase
