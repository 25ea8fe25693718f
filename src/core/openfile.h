// Shows a file in the program for its kind.
#pragma once

#include "core/errors.h"

bool openFile(const QString &file, ErrorList &errors);

// Of a stored file. It can't be written: what somebody changed in it would be lost.
bool openCopy(const QString &file, ErrorList &errors);
