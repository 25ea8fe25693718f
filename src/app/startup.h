// From a started program to an open database.
#pragma once

#include "core/types.h"

struct StartOptions {
    QString file; // the database to open, instead of the last one
    bool askAlways = false;
    bool noCheck = false;
};

// False when the user quits.
bool openDatabase(const StartOptions &options);
