// The ways to the end of the program.
#pragma once

// False, with a message, when one stays open: something is still being entered there.
bool closeMainWindows();

// Asks, saves the settings, closes the windows and makes a backup when one is wanted. Without questions when
// the desktop ends. The program goes on when the user cancels or a window stays open.
void quitProgram(bool silently = false);
bool isQuitting();

// For the desktop, before it ends. False: the user wants to go on, or has to end an entry first.
bool mayEndSession();

void quitEmergency(); // without saving: the connection to the database is lost
