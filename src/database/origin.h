// By their origin a database and its backups know each other. A duplicate has another one, whatever its file
// is called.
#pragma once

#include "core/errors.h"

class Database;

QString originOf(Database &database);                   // empty: there is no backup of it yet
bool giveOrigin(Database &database, ErrorList &errors); // unless it has one
bool forgetOrigin(Database &database);
