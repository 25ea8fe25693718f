// What all controls share: their events, Return and Enter as Tab, plain texts, and C++ members as controls.
//
// A control is a member of the window or pane that holds it; layouts only place it. Its class does its own
// work in the virtual functions, the holder in the events. A question (with a bool) asks the holder first and
// ends with the first "true"; of everything else the class learns first and the holder last.
#pragma once

#include "ui/events.h"

#include <QMenu>
#include <QMimeData>
#include <QPointer>
#include <QWidget>

class Control {
public:
    virtual ~Control();

    Event<bool(const Key &)> NewKeyDown; // true: nothing else happens for this key
    Event<void(const Key &)> NewKeyUp;
    Event<void()> NewGotFocus;
    Event<void()> NewLostFocus; // not for a menu or another window in front of the field

    Event<bool(const Mouse &)> NewMouseDown; // true: the control itself does nothing
    Event<void(const Mouse &)> NewMouseDrag, NewMouseMove, NewMouseUp, NewDoubleClick;
    Event<void()> NewMouseEnter, NewMouseExit;
    Event<bool(QPoint turned)> NewMouseWheel; // in eighths of a degree

    Event<void(QMenu &)> NewConstructContextualMenu; // adds its actions; an empty menu isn't shown
    Event<bool(const QMimeData &)> NewDragEnter;     // true: it may be dropped here
    Event<void(const QMimeData &)> NewDropObject;

    bool setDirty = false; // a change by the user marks the window or pane that holds the control as changed
    QString tag;           // free for the holder

    QWidget &widget() const { return m_widget; }
    bool hasFocus() const { return m_hasFocus; } // also behind a menu or another window

protected:
    explicit Control(QWidget &widget) : m_widget(widget) {}

    virtual bool keyDown(const Key &key); // Return, Enter and the keypad's plus as Tab, where asked
    virtual void gotFocus() {}
    virtual void lostFocus() {}
    virtual bool mouseDown(const Mouse &) { return false; }
    virtual void mouseDrag(const Mouse &) {}
    virtual void mouseMove(const Mouse &) {}
    virtual void mouseUp(const Mouse &) {}
    virtual void doubleClick(const Mouse &) {}
    virtual void contextMenu(QMenu &) {}

    void markHolder(); // after the events of a change

    // The questions, before the toolkit does its own part: true when there is nothing left to do.
    bool before(QEvent &event);
    void after(QEvent &event); // the notifications

private:
    void takeFocus();
    void loseFocus();
    friend class cWindow;

    QWidget &m_widget;
    bool m_hasFocus = false;
};

// Keeps the members among the widgets inside from being deleted by Qt: their own class does that.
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
        const QPointer<QWidget> alive(this);
        const bool done = before(*event) || Widget::event(event);
        if (alive)
            after(*event);
        return done;
    }
};
