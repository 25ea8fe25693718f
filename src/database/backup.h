// Dated copies of a local business database, "2024-03-15 14-30-05/Travel.sdb" in a folder of the user's
// choice. The settings are the global list "pList_cApp", which lies in the database itself: save it when a
// backup has succeeded.
#pragma once

#include "core/propertylist.h"

#include <functional>
#include <optional>

using ChooseFolder = std::function<QString()>; // empty when the user cancelled

// When the file was made, if it lies in a dated folder. Who works with it wants no backup of it by itself,
// and his replaces none of those of the database.
std::optional<QDateTime> momentOfBackup(const QString &file);

bool CheckBackupTime(const cPropertyList &settings); // one of the business database is due

QString GetBackupFolder(const cPropertyList &settings); // empty when there is none, or no more
void SetBackupFolder(cPropertyList &settings, const QString &folder);

// Shows its progress, and its errors when asked to. The folder is chosen when there is none.
bool DoBackup(cPropertyList &settings, const ChooseFolder &chooseFolder, bool showErrors);
bool AskForBackup(cPropertyList &settings, const ChooseFolder &chooseFolder); // then makes it
