// What the menus do with firms, windows, paper and users.
#pragma once

#include "core/types.h"

class QMenu;

RowId currentFirm();            // of the main window in front, else 0
void fillFirmMenu(QMenu &menu); // a click opens the firm, or brings its window to the front

// With the active window.
void cloneWindow();
void enterJourney(); // in the logbook of the firm in front, whatever page it shows
void closeWindow();
void zoomWindow();
void minimiseWindow();

void choosePaper(); // for all forms without a choice of their own
void deletePapers();

void changeUser();
void deleteSettings();
