// From the command line to the exit code.
#pragma once

#include "core/edition.h"

int runProgram(Edition edition, int argc, char **argv);
