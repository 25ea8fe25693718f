#include "mainwindow/docking.h"

#include <algorithm>
#include <cstdlib>

QRect besideWindow(const QRect &window, QRect palette, const QList<cScreen> &screens, int head)
{
    palette.moveTopLeft({window.x() + window.width() + dockingGap, window.y()});
    const int edge = GetParentScreen(screens, window).whole.right();
    constexpr int leastOnNext = 24; // else the palette stays on the screen of its window
    if (palette.right() > edge && palette.left() <= edge + leastOnNext)
        palette.moveRight(edge);
    const auto byEdge = [](const cScreen &one, const cScreen &other) {
        return one.whole.right() < other.whole.right();
    };
    const int last = std::ranges::max_element(screens, byEdge)->whole.right();
    palette.moveRight(std::min(palette.right(), last));
    if (palette.left() <= window.right())
        palette.moveTop(window.top() + head);
    return fitIntoScreen(palette, {}, GetParentScreen(screens, palette));
}

QPoint atScreenEdges(QRect palette, const QRect &available)
{
    const auto isNear = [](int one, int other) { return std::abs(one - other) <= dockingReach; };
    if (isNear(palette.left(), available.left()))
        palette.moveLeft(available.left());
    if (isNear(palette.top(), available.top()))
        palette.moveTop(available.top());
    if (isNear(palette.right(), available.right()))
        palette.moveRight(available.right());
    if (isNear(palette.bottom(), available.bottom()))
        palette.moveBottom(available.bottom());
    return palette.topLeft();
}
