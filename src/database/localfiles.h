// What the program keeps on this computer besides the database, and the folders that come with it.
#pragma once

#include "core/preferencefile.h"

#include <memory>

class Database;

// "preferences.xml"
cPList &localPref();
bool localPrefIsKnown();     // after InitLocalFiles
void SaveLocalPreferences(); // shows its failure

// "recentitems.sdb"; nothing when it can't be opened
std::shared_ptr<Database> &dbRecentItems();

// At start-up, in this order. Without the support folder the program can't go on.
bool InitAppFolder(ErrorList &errors);
void InitLocalFiles(ErrorList &errors);

// They come with the program; empty where one is missing.
QString templateFolder(); // "Vorlagen"
QString pictureFolder();  // "Bilder"
QString helpFolder();     // "Hilfe"
QString manualFolder();   // "Dokumentation"

QString UserDocSupportFolder(); // "Verdanix" in the user's documents, made where it is missing
