// Whoever prepares a database can have the next start do something once. The mark lies in the database, so it
// is the first user who logs in, wherever he works.
#pragma once

#include "core/errors.h"

class Database;
class iQueryContext;

namespace cBLFunctions {

bool StartupInitOnce(const iQueryContext &context); // it is marked
bool StartupSetInitOnce(Database &database, ErrorList &errors);
void StartupDeleteInitOnce(Database &database); // should that fail, the next start does it again

} // namespace cBLFunctions
