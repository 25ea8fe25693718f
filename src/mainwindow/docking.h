// Where a palette stands beside a window, and at the edges of a screen. All of them are whole frames.
#pragma once

#include "ui/screens.h"

constexpr int dockingReach = 20; // so near a palette jumps to its place
constexpr int dockingGap = 4;    // between the window and the palette

// To the right of it, at the same height. Where the screen ends the palette covers a part of the window, and
// moves up when it is too high; it leaves free the head of the window, which is that high.
QRect besideWindow(const QRect &window, QRect palette, const QList<cScreen> &screens, int head = 0);

QPoint atScreenEdges(QRect palette, const QRect &available); // of those edges that are near
