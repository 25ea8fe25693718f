// From a started program to somebody who works.
#pragma once

#include "core/types.h"

struct StartOptions {
    QString file; // the database to open, instead of the last one
    bool askAlways = false;
    bool noCheck = false;
};

// False when the user quits.
bool openDatabase(const StartOptions &options);

// Whoever is logged in always has a window: when no other is open, it is the firm management.
void keepWindowOpen();
