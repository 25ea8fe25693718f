#include "ui/window.h"

#include "ui/controls.h"
#include "ui/screens.h"

#include <QApplication>
#include <QCloseEvent>
#include <QTimer>
#include <QWindow>

std::function<void(cWindowModal &)> cWindowModal::whenShown;

cWindow::cWindow(const QString &title, Qt::WindowFlags kind) : Controlled(nullptr, kind)
{
    setWindowTitle(title);
}

bool cWindow::HandleTabControl(const Key &key)
{
    const bool moves = (returnIsTab && key.isReturn()) || (enterIsTab && key.isEnter()) ||
                       (numPlusIsTab && key.isKeypadPlus());
    if (moves)
        focusNextPrevChild(!key.shift());
    return moves;
}

void cWindow::FocusToNextControl()
{
    focusNextPrevChild(!(QGuiApplication::keyboardModifiers() & Qt::ShiftModifier));
}

void cWindow::commit()
{
    if (QWidget *focused = focusWidget())
        focused->clearFocus();
}

bool cWindow::tryClose(bool quitting)
{
    m_quitting = quitting;
    const bool closed = close();
    m_quitting = false;
    return closed;
}

void cWindow::dismiss()
{
    m_dismissed = true;
    close();
    m_dismissed = false;
}

bool cWindow::cancelClose(bool)
{
    return false;
}

void cWindow::closeEvent(QCloseEvent *event)
{
    // A question that is still open decides, not a second click.
    if (m_asking)
        return event->ignore();
    if (!m_dismissed) {
        m_asking = true;
        const QPointer<QWidget> focused = focusWidget();
        commit();
        const bool stays = NewCancelClose(m_quitting) || cancelClose(m_quitting);
        m_asking = false;
        if (stays) {
            if (focused && !focusWidget())
                focused->setFocus();
            return event->ignore();
        }
    }
    NewClose();
    closed();
    pList = nullptr;
    event->accept();
}

bool cWindow::pushDefaultOrCancel(const Key &key)
{
    const bool escape = key == Qt::Key_Escape;
    if (!escape && !key.isReturn())
        return false;
    for (QWidget *inside : findChildren<QWidget *>()) {
        auto *button = dynamic_cast<bPushButton *>(inside);
        if (!button || !button->isVisible() || !(escape ? button->isCancel() : button->isDefault()))
            continue;
        escape ? button->click() : button->push();
        return true;
    }
    return false;
}

bool cWindow::event(QEvent *event)
{
    switch (event->type()) {
    case QEvent::KeyPress:
        if (pushDefaultOrCancel(Key(static_cast<const QKeyEvent &>(*event)))) {
            event->accept();
            return true;
        }
        break;
    case QEvent::WindowActivate:
        NewActivate();
        break;
    case QEvent::WindowDeactivate:
        NewDeactivate();
        break;
    default:
        break;
    }
    return Controlled::event(event);
}

bool cWindow::keyDown(const Key &)
{
    return false;
}

void cWindow::setVisible(bool visible)
{
    if (visible && !m_opened) {
        m_opened = true;
        opened();
        NewOpen();
    }
    Controlled::setVisible(visible);
}

void cWindow::SetPropertys(const QString &name, bool withSize)
{
    if (!pList)
        pList = GetUserPrefInstance(u"pList_"_s + name);
    if (!testAttribute(Qt::WA_Resized))
        adjustSize();
    const QRect now = geometry();
    QRect wanted = now;
    if (withSize)
        wanted.setSize(
            {pList->GetInteger(u"Width"_s, now.width()), pList->GetInteger(u"Height"_s, now.height())});
    wanted.setSize(
        wanted.size().expandedTo(minimumSizeHint()).expandedTo(minimumSize()).boundedTo(maximumSize()));
    wanted.moveTo(pList->GetInteger(u"Left"_s, now.left()), pList->GetInteger(u"Top"_s, now.top()));
    if (pList->HasKey(u"Left"_s))
        moveIntoScreen(wanted);
    else
        resize(wanted.size());

    const auto user = pListUser();
    returnIsTab = user->GetBoolean(u"ReturnIsTab"_s, true);
    enterIsTab = user->GetBoolean(u"EnterIsTab"_s, false);
    numPlusIsTab = user->GetBoolean(u"NumPlusIsTab"_s, false);
}

void cWindow::moveIntoScreen(QRect contents)
{
    const QRect inner = geometry(), outer = frameGeometry();
    const QMargins frame(inner.left() - outer.left(), inner.top() - outer.top(),
                         outer.right() - inner.right(), outer.bottom() - inner.bottom());
    const auto screens = cScreen::GetList();
    setGeometry(fitIntoScreen(contents, frame, parentScreen(screens, contents.marginsAdded(frame))));
}

void cWindow::savePlace()
{
    if (!pList || !isVisible() || isMaximized() || isFullScreen() || isMinimized())
        return;
    pList->SetInteger(u"Left"_s, x());
    pList->SetInteger(u"Top"_s, y());
    pList->SetInteger(u"Width"_s, width());
    pList->SetInteger(u"Height"_s, height());
}

void cWindow::moveEvent(QMoveEvent *event)
{
    Controlled::moveEvent(event);
    savePlace();
    NewMoved();
}

void cWindow::resizeEvent(QResizeEvent *event)
{
    Controlled::resizeEvent(event);
    savePlace();
    NewResized();
}

cWindowModal::cWindowModal(const QString &title) : cWindow(title, Qt::Dialog)
{
    setWindowModality(Qt::ApplicationModal);
}

void cWindowModal::runModal()
{
    const QWidget *parent = QApplication::activeWindow();
    winId();
    if (parent && parent->windowHandle())
        windowHandle()->setTransientParent(parent->windowHandle());
    QEventLoop waiting;
    m_waiting = &waiting;
    show();
    if (m_closeSoon)
        QTimer::singleShot(0, this, [this] { dismiss(); });
    if (whenShown)
        QTimer::singleShot(0, this, [this] { whenShown(*this); });
    if (isVisible())
        waiting.exec();
    m_waiting = nullptr;
}

void cWindowModal::hideEvent(QHideEvent *event)
{
    cWindow::hideEvent(event);
    if (m_waiting && !event->spontaneous())
        m_waiting->quit();
}

void cWindowModal::CloseWindowDelayed()
{
    m_closeSoon = true;
    if (isVisible())
        QTimer::singleShot(50, this, [this] { dismiss(); });
}

void cWindowModal::opened() {}

void cWindowModal::closed()
{
    dialogParams = nullptr;
    m_closeSoon = false;
}
