#include "ui/screens.h"

#include <QGuiApplication>
#include <QScreen>
#include <algorithm>

QList<cScreen> cScreen::GetList()
{
    QList<cScreen> screens;
    for (const QScreen *screen : QGuiApplication::screens())
        screens.append({screen->geometry(), screen->availableGeometry()});
    return screens;
}

const cScreen &GetParentScreen(const QList<cScreen> &screens, const QRect &window)
{
    const int left = window.left(), top = window.top();
    for (const bool atThatHeight : {true, false}) {
        for (const cScreen &screen : screens) {
            const QRect &whole = screen.whole;
            if (atThatHeight && (top < whole.top() || top > whole.bottom()))
                continue;
            for (const int x : {left + window.width() / 3, left, left + window.width()})
                if (whole.left() <= x && x <= whole.left() + whole.width())
                    return screen;
        }
    }
    return screens.first();
}

QRect fitIntoScreen(QRect contents, const QMargins &frame, const cScreen &screen)
{
    const QRect &room = screen.available;
    QRect outer = contents.marginsAdded(frame);
    outer.setSize(outer.size().boundedTo(room.size()));
    outer.moveLeft(std::clamp(outer.left(), room.left(), room.right() - outer.width() + 1));
    outer.moveTop(std::clamp(outer.top(), room.top(), room.bottom() - outer.height() + 1));
    return outer.marginsRemoved(frame);
}
