#include "ui/globalfunctions.h"

#include "core/value.h"
#include "ui/controls.h"

// What is set, not what the parents make of it.
bool mGlobalFunctions::ControlEnable(QWidget *control, bool enabled)
{
    if (!control || control->testAttribute(Qt::WA_ForceDisabled) != enabled)
        return false;
    control->setEnabled(enabled);
    return true;
}

bool mGlobalFunctions::ControlEnable(QAction *item, bool enabled)
{
    if (!item || item->isEnabled() == enabled)
        return false;
    item->setEnabled(enabled);
    return true;
}

bool mGlobalFunctions::ControlVisible(QWidget *control, bool visible)
{
    if (!control || control->isHidden() != visible)
        return false;
    control->setVisible(visible);
    return true;
}

void mGlobalFunctions::SetMenu(QMenu &menu, const Dictionary &entries)
{
    int items = 0, lines = 0;
    for (const auto &[key, value] : entries) {
        if (key.startsWith(u'-')) {
            menu.addSeparator()->setObjectName(QString::number(lines++));
            continue;
        }
        QAction &item = *menu.addAction(plainCaption(key));
        item.setObjectName(QString::number(++items));
        item.setData(valueText(value));
    }
}
