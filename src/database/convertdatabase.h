// Which schema a database has, and whether this program can use it.
#pragma once

class Database;

namespace mConvertDatabase {

int SchemaVersion(Database &database); // 0 when it has none
bool ValidateSchema_Template();        // of Session::templates; shows why not. An older one is fine.

} // namespace mConvertDatabase
