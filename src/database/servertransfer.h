// Whole databases to and from a cubeSQL server. Each shows its progress; the messages are in the errors.
#pragma once

#include "core/errors.h"

class CubeSQLServer;

namespace serverTransfer {

// Under the name of its file. What is sent is complete, also while someone uses the file.
bool upload(CubeSQLServer &server, const QString &path, ErrorList &errors);
bool download(CubeSQLServer &server, const QString &database, const QString &path, ErrorList &errors);
bool remove(CubeSQLServer &server, const QString &database, ErrorList &errors);

} // namespace serverTransfer
