// Which schema a database has, and whether this program can use it.
#pragma once

#include "core/errors.h"

class Database;

namespace mConvertDatabase {

int SchemaVersion(Database &database);                           // 0 when it has none
int PrintFormVersion(Database &database);                        // of the system's print forms
bool SetPrintFormVersion(Database &database, ErrorList &errors); // to that of this program
bool ValidateSchema_Template(); // of Session::templates; shows why not. An older one is fine.

} // namespace mConvertDatabase
