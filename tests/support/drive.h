// What a user does at a window, for tests without a display.
#pragma once

#include "support/wait.h"
#include "ui/listbox.h"
#include "ui/window.h"

#include <QApplication>
#include <QKeyEvent>
#include <QMenu>
#include <QMouseEvent>
#include <functional>
#include <gtest/gtest.h>

// Only an active window tells its fields that they have the focus.
inline void activate(QWidget &window)
{
    if (window.isActiveWindow())
        return;
    window.activateWindow();
    QApplication::processEvents();
}

// Into whatever has the focus in that window.
inline void press(QWidget &window, int key, Qt::KeyboardModifiers modifiers = {}, const QString &text = {})
{
    activate(window);
    QWidget *const focused = window.window()->focusWidget();
    const QPointer<QWidget> target = focused ? focused : &window;
    QKeyEvent down(QEvent::KeyPress, key, modifiers, text), up(QEvent::KeyRelease, key, modifiers, text);
    QApplication::sendEvent(target, &down);
    if (target)
        QApplication::sendEvent(target, &up);
}

inline void type(QWidget &window, const QString &text)
{
    for (const QChar character : text)
        press(window, character.toUpper().unicode(), {}, character);
}

// A single event of the mouse, for what is no plain click.
inline void mouse(QWidget &widget, QEvent::Type type, QPoint place, Qt::MouseButton button = Qt::LeftButton,
                  Qt::KeyboardModifiers modifiers = {})
{
    const Qt::MouseButtons held = type == QEvent::MouseButtonRelease ? Qt::NoButton : button;
    QMouseEvent event(type, place, widget.mapToGlobal(QPointF(place)), button, held, modifiers);
    QApplication::sendEvent(&widget, &event);
}

inline void click(QWidget &widget, QPoint place = {-1, -1}, Qt::MouseButton button = Qt::LeftButton,
                  Qt::KeyboardModifiers modifiers = {})
{
    activate(widget);
    if (place.x() < 0)
        place = widget.rect().center();
    const QPointer<QWidget> alive = &widget;
    if (widget.focusPolicy() & Qt::ClickFocus)
        widget.setFocus(Qt::MouseFocusReason);
    mouse(widget, QEvent::MouseButtonPress, place, button, modifiers);
    if (alive)
        mouse(widget, QEvent::MouseButtonRelease, place, button, modifiers);
}

// To be looked at: PICTURES=/tmp/pictures build/test_content
inline void picture(QWidget &widget, const QString &name)
{
    const QString folder = qEnvironmentVariable("PICTURES");
    QApplication::processEvents();
    if (!folder.isEmpty())
        widget.grab().save(folder + u'/' + name + u".png"_s);
}

// The cells of a column as the user reads them.
inline QStringList texts(const bListbox &list, int column)
{
    QStringList texts;
    for (int row = 0; row < list.ListCount(); ++row)
        texts += list.model()->index(row, list.columnSet().GetShowColumnIdx(column)).data().toString();
    return texts;
}

// Those of a menu, with "-" for a line.
inline QStringList captions(const QList<QAction *> &items)
{
    QStringList result;
    for (const QAction *item : items)
        result << (item->isSeparator() ? u"-"_s : item->text());
    return result;
}

inline void chooseItem(const QMenu &menu, const QString &caption)
{
    for (QAction *item : menu.actions())
        if (item->text() == caption)
            return item->trigger();
    ADD_FAILURE() << "There is no " << caption.toStdString();
}

// The answer to every window that no test expects: it would wait forever.
inline void refuseWindow(cWindowModal &shown)
{
    ADD_FAILURE() << "Nobody expected " << shown.windowTitle().toStdString();
    shown.dismiss();
}

// Acts in the next modal window of this class, and fails when none comes in its lifetime:
//     const InModal<cEditNotiz> dialog([](cEditNotiz &window) { ... window.close(); });
//     list.CVBNeu.click();
// Several of them act one within the other, the newest first.
template <class Window>
class InModal {
public:
    explicit InModal(std::function<void(Window &)> act)
        : m_act(std::move(act)),
          m_before(cWindowModal::whenShown)
    {
        cWindowModal::whenShown = [this](cWindowModal &shown) {
            auto *window = dynamic_cast<Window *>(&shown);
            if (!window || m_done)
                return m_before(shown);
            m_done = true;
            const QPointer<cWindowModal> alive = window;
            m_act(*window);
            if (alive && testing::Test::HasFatalFailure()) // the test would wait for it forever
                alive->dismiss();
        };
    }
    InModal(const InModal &) = delete;
    ~InModal()
    {
        cWindowModal::whenShown = m_before;
        EXPECT_TRUE(m_done) << "The window was not shown.";
    }

private:
    std::function<void(Window &)> m_act;
    std::function<void(cWindowModal &)> m_before;
    bool m_done = false;
};
