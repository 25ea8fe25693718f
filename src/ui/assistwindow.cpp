#include "ui/assistwindow.h"

#include <QWindow>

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

// Whoever types on while the window opens writes into it: until the desktop has activated it, the keys still
// arrive at the window of the field.
void cAssistWindow::setVisible(bool visible)
{
    cWindowModal::setVisible(visible);
    takeKeysAhead(visible && !isActiveWindow());
}

// The toolkit would drop them, since that window is blocked. So it is not, and gets no input nevertheless.
void cAssistWindow::takeKeysAhead(bool take)
{
    if (std::exchange(m_takesKeys, take) == take)
        return;
    QWindow &own = *windowHandle();
    if (take) {
        m_holder = own.transientParent();
        own.setTransientParent(nullptr);
        own.setModality(Qt::WindowModal);
        qApp->installEventFilter(this);
        connect(qApp, &QGuiApplication::focusWindowChanged, this, [this](const QWindow *now) {
            if (now)
                takeKeysAhead(false);
        });
    } else {
        qApp->disconnect(this);
        qApp->removeEventFilter(this);
        own.setModality(Qt::ApplicationModal);
        own.setTransientParent(m_holder);
    }
    for (QWindow *window : QGuiApplication::topLevelWindows())
        window->setTransientParent(window->transientParent()); // finds out anew whether it is blocked
}

bool cAssistWindow::eventFilter(QObject *receiver, QEvent *event)
{
    const bool isInput = event->isInputEvent() || event->type() == QEvent::Close;
    const bool isInFront = QGuiApplication::modalWindow() == windowHandle(); // else another one takes them
    if (!isInput || !isInFront || !receiver->isWindowType() || receiver == windowHandle())
        return cWindowModal::eventFilter(receiver, event);
    if (event->type() == QEvent::KeyPress || event->type() == QEvent::KeyRelease)
        QCoreApplication::sendEvent(windowHandle(), event);
    else
        event->setAccepted(event->type() == QEvent::ShortcutOverride); // it is no shortcut there
    return true;
}
