#include "ui/assistwindow.h"

void cAssistWindow::SetPropertys(const QString &name, const QWidget &searchField)
{
    SetPropertys(name);
    if (!parentControl)
        return;
    constexpr int titleBar = 24, border = 8;
    layout()->activate();
    const QRect field(parentControl->mapToGlobal(QPoint()), parentControl->size());
    const int left = field.left() - searchField.mapTo(this, QPoint()).x();
    const int below = field.top() + field.height() + titleBar;
    FitWindowIntoRealScreens(QRect(QPoint(left, below), size()));
    if (geometry().top() < below) // there is no room, and it would cover the field
        FitWindowIntoRealScreens(QRect(QPoint(left, field.top() - height() - border), size()));
}
