// A bar of buttons with an icon and a caption, told apart by name.
#pragma once

#include "ui/control.h"

#include <QToolBar>

class bToolbar : public Controlled<QToolBar> {
public:
    bToolbar();

    Event<void(const QString &name)> NewAction;
    Event<void(const QString &name, QAction &chosen)> NewDropDownMenuAction; // from the menu of an item

    QAction &addItem(const QString &name, const QString &caption, const QIcon &icon,
                     const QString &help = {});
    QAction *item(const QString &name) const; // to enable it, or to give it a menu
    void addGap();                            // takes the room that is left

protected:
    void actionEvent(QActionEvent *event) override;
};
