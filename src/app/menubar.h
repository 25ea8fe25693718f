// The menus of all document windows, from one table. Commands of the program are rows with what they do and
// when they are possible, the same in every window. Those of a page are actions of its window, found by the
// item's name, as in content/contentwindow_commands.cpp.
#pragma once

#include "ui/windowdokument.h"

#include <QMenuBar>

QMenuBar *createMenuBar(cWindowDokument &window);

// Set before the first window opens, for who looks for the cause of a fault.
extern bool withSupportCommands;

// As it is possible now. A menu does it when it opens; call it before a shortcut is looked up.
void enableCommands();
