// What the menus do with firms, windows and users.
#pragma once

#include "core/types.h"

class QMenu;

RowId currentFirm();            // of the main window in front, else 0
void fillFirmMenu(QMenu &menu); // a click opens the firm, or brings its window to the front

// With the active window.
void cloneWindow();
void closeWindow();
void zoomWindow();
void minimiseWindow();

void changeUser();
void deleteSettings();
