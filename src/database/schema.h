// The layout of the business database: its tables, the rows it starts with and its indices.
#pragma once

#include "core/errors.h"

class Database;

constexpr int schemaVersion = 28;
constexpr int printFormUpdate = 7; // of the system's print forms

namespace mOpenDatabase {

// Each within the caller's transaction; the first failure ends it.
bool CreateTablesSQLite(Database &database, ErrorList &errors, bool withPreferences = true);
bool CreateIndizesSQLite(Database &database, ErrorList &errors);
// To the business database, if it is older than they are or other statistics choose among them.
bool AddMissingIndices(ErrorList &errors);
bool DropAllIndicesSQLite(Database &database, ErrorList &errors);
// What tells the database which index to take. A server lets nothing else write there.
QStringList rankingStatements();

} // namespace mOpenDatabase
