// A fault, as of memory, ends the program at once. It starts anew to show the report of the old one.
#pragma once

#include "core/types.h"

void watchForFaults(); // again when a database has been opened: the report names it

extern const QString showFaultOption; // of the command line, with which the program starts then
void showFault();
