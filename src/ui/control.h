// What all controls share: their events, Return and Enter as Tab, plain texts, and C++ members as controls.
//
// A control is a member of the window or pane that holds it; layouts only place it. Its class does its own
// work in the virtual functions, the holder in the events. A question (with a bool) asks the holder first and
// ends with the first "true"; of everything else the class learns first and the holder last.
//
// The destructors of common controls stand in their .cpp, else every window would compile them anew.
#pragma once

#include "core/liveobject.h"
#include "ui/editcommands.h"
#include "ui/events.h"

#include <QMenu>
#include <QMimeData>
#include <QPointer>
#include <QWidget>

class QHelpEvent;

// False when the control went while its menu was open, as the field of a cell or a closed window does.
bool runMenu(QMenu &menu, const QWidget &control, QPoint place);

// Says below the field what is wrong with its entry, until something else is done.
void showRemark(QWidget &field, const QString &text);

class Control : public LiveObject {
public:
    ~Control() override;

    Event<bool(const Key &)> NewKeyDown; // true: nothing else happens for this key
    Event<void(const Key &)> NewKeyUp;
    Event<void()> NewGotFocus;
    Event<void()> NewLostFocus; // not for a menu or another window in front of the field

    Event<bool(const Mouse &)> NewMouseDown; // true: the control itself does nothing
    Event<void(const Mouse &)> NewMouseDrag, NewMouseMove, NewMouseUp, NewDoubleClick;
    Event<void()> NewMouseEnter, NewMouseExit;
    Event<bool(QPoint place, QPoint turned)> NewMouseWheel; // in eighths of a degree

    Event<void(QMenu &)> NewConstructContextualMenu; // adds its actions; an empty menu isn't shown
    Event<bool(const QMimeData &)> NewDragEnter;     // true: it may be dropped here; needs setAcceptDrops()
    Event<bool(const QMimeData &, QPoint place)> NewDragOver; // the same for each place, where that matters
    Event<void()> NewDragExit;
    Event<void(const QMimeData &)> NewDropObject;

    Event<void()> NewActivate, NewDeactivate; // the window that it is in
    Event<void()> NewResized;
    Event<void()> NewEnableMenuItems; // the menus are about to open while it has the focus

    bool holdsCursor = true; // when what is typed there can't be; false: the field gets its former value back
    bool setDirty = false;   // a change marks the pane or window that holds the control as changed
    QString tag;             // free for the holder

    bool hasFocus() const { return m_hasFocus; } // also behind a menu or another window

    virtual bool canEdit(EditCommand) const { return false; }
    virtual void edit(EditCommand) {}
    static Control *focused(); // in the active window; it serves the Edit menu

protected:
    explicit Control(QWidget &widget) : m_widget(widget) {}

    virtual bool keyDown(const Key &) { return false; }
    virtual void gotFocus() {}
    virtual void lostFocus() {}
    virtual bool mouseDown(const Mouse &) { return false; }
    virtual void mouseDrag(const Mouse &) {}
    virtual void mouseMove(const Mouse &) {}
    virtual void mouseUp(const Mouse &) {}
    virtual void doubleClick(const Mouse &) {}
    virtual void contextMenu(QMenu &) {}

    // For lostFocus(): the cursor stays, and the user learns why. False: it can't, as in a hidden field.
    bool insist(const QString &reason);

    bool movesOn(const Key &key); // Return, Enter or the keypad's plus as Tab, where the window wants it
    void markHolder();            // with setDirty, after the events of a change

    // For the widget's events: the questions, before the toolkit does its own part (true when there is
    // nothing left to do), and the notifications.
    bool before(QEvent &event);
    void after(QEvent &event);
    static bool isPointerEvent(const QEvent &event);

private:
    bool isIdle(const QEvent &event) const;
    bool turnWheel(QWheelEvent &wheel);
    bool openContextMenu(QContextMenuEvent &asked);
    bool takes(const QDropEvent &drag);
    bool dragOver(QDragMoveEvent &drag);
    bool drop(QDropEvent &drop);
    bool showToolTip(const QHelpEvent &asked);
    void takeFocus();
    void loseFocus();
    static Control *focusedIn(const QWidget &window);

    QWidget &m_widget;
    bool m_hasFocus = false;
};

// Members are deleted by their own class and not by the widget that they stand in.
void placeMember(QWidget &member);
void releaseMembers(QWidget &holder);

template <class Widget>
class Controlled : public Widget, public Control {
public:
    template <typename... Arguments>
    explicit Controlled(Arguments &&...arguments)
        : Widget(std::forward<Arguments>(arguments)...),
          Control(static_cast<QWidget &>(*this))
    {
        if (Widget::focusPolicy() == Qt::WheelFocus)
            Widget::setFocusPolicy(Qt::StrongFocus);
    }
    ~Controlled() override { releaseMembers(*this); }

    using Control::hasFocus;

protected:
    bool event(QEvent *event) override
    {
        return serve(*event, [&] { return Widget::event(event); });
    }

    template <typename Course>
    bool serve(QEvent &event, Course toolkitsCourse)
    {
        const QPointer<QWidget> alive(this);
        const bool done = before(event) || toolkitsCourse();
        if (alive)
            after(event);
        return done;
    }
};

// A list or a text that scrolls: the toolkit gives the mouse to the part inside the scroll bars. Places are
// those in that part.
template <class View>
class ControlledView : public Controlled<View> {
public:
    using Controlled<View>::Controlled;

protected:
    bool event(QEvent *event) override
    {
        return Control::isPointerEvent(*event) ? View::event(event) : Controlled<View>::event(event);
    }
    bool viewportEvent(QEvent *event) override
    {
        const auto course = [&] { return View::viewportEvent(event); };
        return Control::isPointerEvent(*event) ? Controlled<View>::serve(*event, course) : course();
    }
};

// An input field or a choice: the keys that its holder leaves move the focus on.
template <class Widget>
class InputControl : public Controlled<Widget> {
public:
    using Controlled<Widget>::Controlled;

protected:
    bool keyDown(const Key &key) override { return Control::movesOn(key); }
};
