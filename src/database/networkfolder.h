// Databases in folders that belong to another computer. What the programs of this one share while they use
// such a database lies here: a folder of Windows lets nobody read where a file is locked, ends the program
// that has mapped it, and never turns one lock into another.
#pragma once

#include "core/types.h"

bool isOnNetwork(const QString &file);
bool isOfFileManager(const QString &folder); // no part of a file can be changed in it

QString lockFileOf(const QString &file);       // itself, but for a folder of Windows
QString memoryFileOf(const QString &database); // "Travel.sdb-shm" beside it, but for a network folder
