#include "ui/toolbar.h"

#include "ui/controls.h"

bToolbar::bToolbar()
{
    setToolButtonStyle(Qt::ToolButtonTextUnderIcon);
    setIconSize(QSize(24, 24));
    connect(this, &QToolBar::actionTriggered, this, [this](QAction *item) { NewAction(item->objectName()); });
}

QAction &bToolbar::addItem(const QString &name, const QString &caption, const QIcon &icon,
                           const QString &help)
{
    QAction *item = addAction(icon, plainCaption(caption));
    item->setObjectName(name);
    item->setToolTip(help);
    return *item;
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
