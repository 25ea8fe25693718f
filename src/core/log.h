// The system log, and the latest lines of what the program notes about itself.
#pragma once

#include "core/errors.h"

enum LogLevel { LogWarning = 1004, LogNotice = 1005 };

void systemLog(LogLevel level, const QString &message);

// A line for whoever looks for the cause of something in a debugger; from any thread.
void diagnostic(const QString &line);
QStringList diagnosticLines(); // the last 66

namespace cQJHelper {
void LogErrorToSystem(const ErrorList &errors, LogLevel level);
}

// What a crash report adds: the step that is being taken, or notes of what happened before.
namespace mDebugFunctions {
extern QString crashInfo;
void CrashInfoAddLine(const QString &line);
} // namespace mDebugFunctions
