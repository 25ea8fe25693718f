// The program runs no triggers; tests let a table refuse something with one.
#pragma once

#include "database/database.h"

#include <sqlite3.h>

inline void enableTriggers(const Database &database)
{
    if (database.handle()) // not of a server
        sqlite3_db_config(database.handle(), SQLITE_DBCONFIG_ENABLE_TRIGGER, 1, nullptr);
}
