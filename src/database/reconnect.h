// The link to a cubeSQL server may be lost while the program runs.
#pragma once

class Database;

// Before database work. A lost server is connected again, when the user's setting "AutoReconnect" allows it;
// when that fails the program ends. False: don't go on.
bool CheckDBConnect(Database &database);
