#include "ui/assistwindow.h"

void cAssistWindow::SetPropertys(const QString &name, const QWidget &searchField)
{
    SetPropertys(name);
    if (!parentControl)
        return;
    constexpr int titleBar = 24;
    layout()->activate();
    const QPoint below = parentControl->mapToGlobal(QPoint(0, parentControl->height() + titleBar));
    moveIntoScreen(QRect(below - QPoint(searchField.mapTo(this, QPoint()).x(), 0), size()));
}
