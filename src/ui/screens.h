// The screens as a window sees them, and a place on one of them.
#pragma once

#include <QList>
#include <QMargins>
#include <QRect>

struct cScreen {
    QRect whole;
    QRect available; // without task bars and docks

    static QList<cScreen> GetList(); // the main screen first
};

// The first screen that a third, the left or the right edge of the window reaches: at the height of its title
// bar, else at any height. The main screen when there is none.
const cScreen &GetParentScreen(const QList<cScreen> &screens, const QRect &window);

// Moves and cuts the contents of a window so that its whole frame lies on one screen.
QRect fitIntoScreen(QRect contents, const QMargins &frame, const cScreen &screen);
