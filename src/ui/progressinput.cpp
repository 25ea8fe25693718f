#include "ui/progressinput.h"

#include <QApplication>
#include <QKeyEvent>

namespace {

class OnlyInput : public QObject {
public:
    explicit OnlyInput(QWidget &display) : m_display(display) { qApp->installEventFilter(this); }

    bool escape = false;

    bool eventFilter(QObject *receiver, QEvent *event) override
    {
        if (QApplication::activeModalWidget() != m_modal) // something asks in the meantime
            return false;
        switch (event->type()) {
        case QEvent::Timer: // it comes again
            return receiver->inherits("QTimer") || receiver->inherits("QSingleShotTimer");
        case QEvent::SockAct: // so does this
            return true;
        case QEvent::Close:
        case QEvent::Quit:
            event->ignore();
            return true;
        case QEvent::ShortcutOverride:
        case QEvent::KeyPress:
            escape |= static_cast<const QKeyEvent *>(event)->key() == Qt::Key_Escape;
            return !belongs(receiver);
        case QEvent::KeyRelease:
        case QEvent::InputMethod:
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonRelease:
        case QEvent::MouseButtonDblClick:
        case QEvent::MouseMove:
        case QEvent::Wheel:
        case QEvent::ContextMenu:
        case QEvent::TouchBegin:
        case QEvent::TabletPress:
        case QEvent::DragEnter:
        case QEvent::DragMove:
        case QEvent::Drop:
            return !belongs(receiver);
        case QEvent::Shortcut:
            return true;
        default:
            return false;
        }
    }

private:
    bool belongs(QObject *receiver) const
    {
        const auto *widget = dynamic_cast<const QWidget *>(receiver);
        return !widget || widget == &m_display || m_display.isAncestorOf(widget);
    }

    QWidget &m_display;
    const QWidget *const m_modal = QApplication::activeModalWidget();
};

} // namespace

bool serveOnly(QWidget &display)
{
    OnlyInput only(display);
    QApplication::processEvents();
    return only.escape;
}
