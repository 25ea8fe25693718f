#include "ui/toolbar.h"

#include "ui/buttons.h"

#include <QActionEvent>
#include <QToolButton>

bToolbar::bToolbar()
{
    setToolButtonStyle(Qt::ToolButtonTextUnderIcon);
    setIconSize(QSize(24, 24));
    connect(this, &QToolBar::actionTriggered, this, [this](QAction *item) {
        if (actions().contains(item)) // and not in a menu
            NewAction(item->objectName());
    });
}

QAction &bToolbar::addItem(const QString &name, const QString &caption, const QIcon &icon,
                           const QString &help)
{
    QAction *item = addAction(icon, plainCaption(caption));
    item->setObjectName(name);
    item->setToolTip(help);
    auto &button = dynamic_cast<QToolButton &>(*widgetForAction(item));
    button.setPopupMode(QToolButton::InstantPopup);
    connect(&button, &QToolButton::triggered, this, [this, item](QAction *chosen) {
        if (chosen != item)
            NewDropDownMenuAction(item->objectName(), *chosen);
    });
    return *item;
}

void bToolbar::actionEvent(QActionEvent *event)
{
    Controlled::actionEvent(event);
    auto *button = dynamic_cast<QToolButton *>(widgetForAction(event->action()));
    if (event->type() == QEvent::ActionAdded && button && keyboardReachesAll())
        button->setFocusPolicy(Qt::TabFocus);
}

QAction *bToolbar::item(const QString &name) const
{
    return findChild<QAction *>(name, Qt::FindDirectChildrenOnly);
}

void bToolbar::addGap()
{
    auto *gap = new QWidget;
    gap->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    addWidget(gap);
}
