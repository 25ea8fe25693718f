// How the session shows errors, asks and reports progress once there are windows: one call at start-up. After
// it, Session::current() is the way to all of this, also for the windows, so that a test can answer.
#pragma once

#include "core/session.h"

void useMessageWindows();

// For whoever looks for the cause of something: what is shown goes to the system log too, when the local
// setting "SystemLog" is on, and while the settings aren't read yet.
void WriteErrorEntry(const ErrorList &errors);

// The usual questions, for Session::ask. The third answer of SaveConfirm() is "Nicht sichern".
Question DeleteConfirm(const QString &message = u"Möchten Sie diesen Datensatz endgültig löschen?"_s);
Question SaveConfirm();

// When the present action has ended, as after a run over many records.
void showErrorsSoon(const ErrorList &errors);
void showAlertSoon(const QString &message, int delay);

namespace mMessageBoxFunctions {
void MsgBeep(); // unless the user switched it off
}
