// What is alive in the program and how much memory it takes.
#pragma once

#include "core/types.h"

namespace mDebugFunctions {

extern double p_TStart; // microseconds since the system started
void TimerStart();      // marks now

qint64 MemoryUsed(); // in bytes

// Lists all live objects in "RuntimeInfo" beside the program, or in the user's folder where that can't be
// written; with a number above 0 behind the name.
QString RuntimeInfoFile(int number);
void WriteRuntimeInfo(int number);

} // namespace mDebugFunctions
