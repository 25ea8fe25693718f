// Writes a database row by row into a new file, with or without the content of its attachments.
#pragma once

#include "core/errors.h"

class Database;

namespace mDatabaseZephon {

// The log says what became of each table. What can't be read of a damaged or foreign source is missing in the
// copy, and false the answer. An older file of that name stays when the new one can't be written.
bool SQLIteDuplicateDB(const Database &source, const QString &target, bool withAttachments, QStringList &log,
                       ErrorList &errors);

} // namespace mDatabaseZephon
