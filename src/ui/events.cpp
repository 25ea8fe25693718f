#include "ui/events.h"

#include <QKeyEvent>
#include <QMouseEvent>

Key::Key(const QKeyEvent &event) : Key(event.key(), event.modifiers(), event.text()) {}

Mouse::Mouse(const QMouseEvent &event)
    : place(event.position().toPoint()),
      onScreen(event.globalPosition().toPoint()),
      button(event.button()),
      modifiers(event.modifiers())
{
}
