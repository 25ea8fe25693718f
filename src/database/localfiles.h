// What the program keeps on this computer besides the database.
#pragma once

#include "core/preferencefile.h"

#include <memory>

class Database;

// "preferences.xml"
cPList &localPref();
cPList &latestLocalPref();   // with what other programs have saved: for lists that get one more entry
bool localPrefIsKnown();     // after InitLocalFiles
void SaveLocalPreferences(); // shows its failure

// "recentitems.sdb"; nothing when it can't be opened
std::shared_ptr<Database> &dbRecentItems();

// At start-up, in this order. Without the support folder the program can't go on.
bool InitAppFolder(ErrorList &errors);
void InitLocalFiles(ErrorList &errors);
