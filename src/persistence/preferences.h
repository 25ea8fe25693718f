// Loads and saves the settings of core/userpreferences.h. What couldn't be loaded isn't saved either: that
// would delete all that is stored.
//
// Only what was changed since is written, so that several people on one database keep what the others have
// set meanwhile.
#pragma once

#include "core/errors.h"
#include "core/userpreferences.h"

#include <optional>

class Database;
class iQueryContext;

void LoadGlobalPreferences();                         // when a database has been opened
void LoadUserPreferences(bool withoutStored = false); // after the login; saving then replaces what is stored

// Failures are shown; the settings stay in memory for the next time.
bool SaveGlobalPreferences();
void SaveUserPreferences();

namespace cBLFunctions {

constexpr RowId everybody = -1;

// The stored lists of the database, or of who is logged in; nothing when they can't be read.
std::optional<PropertyLists> PrefsGetList(const iQueryContext &context, bool global);

// Makes these the only ones, either of the database or of the user. What is the same isn't written again.
bool PrefsSetList(const iQueryContext &context, const PropertyLists &lists, ErrorList &errors);
bool PrefsInsertPList(Database &database, const cPropertyList &list, ErrorList &errors);

// Both save first and load again afterwards: whoever holds a list that was deleted fetches it anew.
bool PrefsDeleteUser(RowId user, ErrorList &errors); // everybody: also the settings of the database
bool PrefsResetWarnings(ErrorList &errors);          // notices that were switched off appear again

} // namespace cBLFunctions
