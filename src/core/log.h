// The system log, and the diagnostic log that a window can show.
#pragma once

#include "core/errors.h"

#include <functional>

enum LogLevel { LogWarning = 1004, LogNotice = 1005 };

void systemLog(LogLevel level, const QString &message);

// A line for whoever looks for the cause of something; kept for the diagnostic window.
void diagnostic(const QString &line);
QStringList diagnosticLines();
extern std::function<void(const QString &)> onDiagnostic;

namespace cQJHelper {
void LogErrorToSystem(const ErrorList &errors, LogLevel level);
}

// What a crash report adds: the step that is being taken, or notes of what happened before.
namespace mDebugFunctions {
extern QString crashInfo;
void CrashInfoAddLine(const QString &line);
} // namespace mDebugFunctions
