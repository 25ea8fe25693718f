// The windows that stand beside the main windows and concern all firms. Each is open only once.
#pragma once

#include "content/kinds.h"

void OpenWindow(Content window); // Benutzer or Firmen; closing the latter as the last one asks to quit

// Whoever is logged in always has a window: when no other is open, it is the firm management.
void keepWindowOpen();
