// The settings in memory: named lists that windows, panes and the program read and write as they like. One
// set belongs to whoever is logged in, the other to the whole database. See persistence/preferences.h for how
// they are stored.
#pragma once

#include "core/propertylist.h"

#include <memory>
#include <vector>

using PropertyLists = std::vector<std::shared_ptr<cPropertyList>>;

PropertyLists &userPref();
PropertyLists &globalPref();

std::shared_ptr<cPropertyList> findList(const PropertyLists &lists, const QString &name); // else nothing

// The list of that name, made when there is none; nothing without a name.
std::shared_ptr<cPropertyList> GetUserPrefInstance(const QString &name);
std::shared_ptr<cPropertyList> GetGlobalPrefInstance(const QString &name);

// The name of what is remembered for each record on its own: "Spalten_17".
QString PreferenceTag(const QString &name, bool ofRecord, RowId id);

// The general ones, as "ReturnIsTab" and "BackupCycle".
inline std::shared_ptr<cPropertyList> pListUser()
{
    return GetUserPrefInstance(u"pList_cApp"_s);
}
inline std::shared_ptr<cPropertyList> pListGlobal()
{
    return GetGlobalPrefInstance(u"pList_cApp"_s);
}
