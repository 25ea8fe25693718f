// Keeps a database in order. What is asked and shown goes through the session.
#pragma once

#include "core/errors.h"

#include <functional>
#include <memory>

class Database;

namespace mDatabaseZephon {

// Writes everything into the file itself; false when someone else was in the way.
bool SQLiteDoCheckpoint(Database &database, ErrorList &errors);

QStringList SQLiteIntegrityCheck(Database &database, bool quick); // a sound one answers "ok"
bool isSound(Database &database);                                 // by the quick one
void TellOfDamage();

// Of the business database unless another is given; empty without one.
QString SQLiteJournalMode(std::shared_ptr<Database> database = {});
QString SQLiteVersion();

// The quick check of the business database while it is being used already; tells the user about damage. What
// shows that it goes on lives as long as it does.
void startQuickCheck(std::shared_ptr<void> shown = {});
void endQuickCheck(); // before that database is closed

// The report of the full check, for a window with text.
QString IntegrityReport();

// Builds the indices anew and gives free space back.
bool DataBaseReorganisieren(Database &database, ErrorList &errors);
// The same for the business database when the user agrees, behind a backup of a local one; says how it went.
void AskToReorganise(const std::function<bool()> &backup);

} // namespace mDatabaseZephon
