// What the menus do with the database that is open.
#pragma once

bool isLocalDatabase();
void askForBackup();
bool backUp(); // shows why not
void showDatabaseLocation();
void checkDatabase();
void reorganiseDatabase();
void duplicateDatabase();
void showSQLiteVersion();
