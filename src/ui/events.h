// What a handler learns of a key or of the mouse.
#pragma once

#include "core/event.h"
#include "core/types.h"

#include <QPoint>

class QKeyEvent;
class QMouseEvent;

struct Key {
    int code = 0; // Qt::Key_…
    Qt::KeyboardModifiers modifiers;
    QString text;

    Key(int code, Qt::KeyboardModifiers modifiers = {}, const QString &text = {})
        : code(code),
          modifiers(modifiers),
          text(text)
    {
    }
    explicit Key(const QKeyEvent &event);

    bool operator==(Qt::Key key) const { return code == key; }
    bool shift() const { return modifiers & Qt::ShiftModifier; }
    bool control() const { return modifiers & Qt::ControlModifier; }
    bool alt() const { return modifiers & Qt::AltModifier; }

    bool isReturn() const { return code == Qt::Key_Return; }
    bool isEnter() const { return code == Qt::Key_Enter; } // the keypad's
    bool isKeypadPlus() const { return code == Qt::Key_Plus && (modifiers & Qt::KeypadModifier); }
    // It writes something into a field; with AltGr some keyboards report Ctrl and Alt.
    bool isCharacter() const { return !text.isEmpty() && text.at(0).isPrint() && control() == alt(); }
};

struct Mouse {
    QPoint place; // in the control
    QPoint onScreen;
    Qt::MouseButton button = Qt::NoButton;
    Qt::KeyboardModifiers modifiers;

    explicit Mouse(const QMouseEvent &event);
    int x() const { return place.x(); }
    int y() const { return place.y(); }
};
