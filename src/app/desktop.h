// What the menus open outside of the program.
#pragma once

#include "core/appdefines.h"

class QMenu;

void openAddress(AppText address);
void openWithDesktop(const QString &path); // a file or a folder; shows when that fails
void addManuals(QMenu &menu);              // those that come with the program; with "Neu" in their name first

bool hasCalculator(); // the desktop's own
void launchCalculator();
bool hasNotes();
void launchNotes();
