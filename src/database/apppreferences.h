// What a database keeps for the program by a key, such as the version of its tables.
#pragma once

#include "core/types.h"

class Database;

QString appPreference(Database &database, const QString &key); // empty when there is none
bool setAppPreference(Database &database, const QString &key, const QString &value); // empty: removes it
