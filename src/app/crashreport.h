// What happens when the program can't go on: a report for its makers, which the user may send, and the end.
// Everything that was saved is in the database already.
#pragma once

#include "core/types.h"

#include <QStringList>

struct Crash {
    QString cause;
    QStringList stack; // the innermost function first, as backtrace_symbols() writes them
    QString database;  // see databaseLines()
    QString notes;     // mDebugFunctions::crashInfo
};

QString crashReport(const Crash &crash);
QString databaseLines(); // about the one that is open
void showCrash(const Crash &crash);

// Shows an exception that nobody caught, while it is being handled. The program has to end then. False: one
// is being shown already, and this one went to the log.
bool reportException();
