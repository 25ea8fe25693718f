// While long work goes on, only its display gets input: no other action may run in the middle of it.
#pragma once

#include <QWidget>

// Draws what has changed and hands the waiting input to the display; everything else that was clicked or
// typed is forgotten, and timers and sockets wait; only calls that were posted without a delay still run, and
// may ask something. True when Escape was pressed.
bool serveOnly(QWidget &display);
