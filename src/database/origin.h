// By their origin a database and its backups know each other, whatever their files are called. A duplicate has
// another one.
#pragma once

#include "core/errors.h"

class Database;

QString originOf(Database &database); // empty: there is no backup of it yet
bool giveOrigin(Database &database, ErrorList &errors); // unless it has one
bool forgetOrigin(Database &database);
