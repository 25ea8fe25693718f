// Where files may be written whose place a database names, and not the user at that moment. The database may
// come from somebody else, and a hidden file can start programs.
//
//     if (mayWriteTo(file))
//         …
//     else // the user chooses another place
#pragma once

#include "core/types.h"

bool mayWriteTo(const QString &file);    // asks once on this computer for each folder
bool isHiddenPlace(const QString &path); // also behind links and ".."

void trustFolder(const QString &folder); // the user has chosen it himself, on this computer
bool isTrustedPlace(const QString &file); // in such a folder, and not hidden
