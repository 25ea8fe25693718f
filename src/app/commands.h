// What the menus do that belongs to no page.
#pragma once

#include "core/appdefines.h"

class QMenu;

void fillFirmMenu(QMenu &menu); // a click opens the firm, or brings its window to the front
void fillManualMenu(QMenu &menu);

// With the active window.
void cloneWindow();
void closeWindow();
void zoomWindow();
void minimiseWindow();

void changeUser();
void deleteSettings();

bool isLocalDatabase();
void askForBackup();
bool backUp(); // shows why not
void showDatabaseLocation();
void checkDatabase();
void reorganiseDatabase();
void duplicateDatabase();

void openAddress(AppText address);
bool hasCalculator(); // the desktop's own
void launchCalculator();
bool hasNotes();
void launchNotes();
