// What a user does at a page of the main window, for tests without a display.
#pragma once

#include "content/contentview.h"
#include "support/drive.h"

inline QStringList menuOf(cContentViewContainer &page)
{
    QMenu menu;
    page.actionMenu(menu);
    return captions(menu.actions());
}

inline void choose(cContentViewContainer &page, const QString &caption)
{
    QMenu menu;
    page.actionMenu(menu);
    for (QAction *action : menu.actions())
        if (action->text() == caption)
            return action->trigger();
    FAIL() << "There is no " << caption.toStdString();
}
