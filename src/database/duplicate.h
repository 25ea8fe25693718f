// Writes a database row by row into a new file, with or without the content of its attachments.
#pragma once

#include "core/errors.h"

class Database;

namespace mDatabaseZephon {

// The log says what became of each table. Unless every table could be copied there is no new file, and an
// older one of that name stays.
bool SQLIteDuplicateDB(const Database &source, const QString &target, bool withAttachments, QStringList &log,
                       ErrorList &errors);

} // namespace mDatabaseZephon
