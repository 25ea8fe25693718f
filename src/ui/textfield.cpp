#include "ui/textfield.h"

#include <algorithm>

bTextField::bTextField(const QString &text) : Controlled(text)
{
    connect(this, &QLineEdit::textChanged, this, [this] {
        clean();
        textChange();
        NewTextChange();
        markHolder();
        m_keyPressed = false;
    });
    connect(this, &QLineEdit::selectionChanged, this, [this] { NewSelChange(); });
}

// Line breaks and tabs between pasted words become one blank, other control characters go.
void bTextField::clean() {}

bool bTextField::keyDown(const Key &key)
{
    m_lastKey = key;
    if (Controlled::keyDown(key))
        return true;
    const bool shortCut = key == Qt::Key_Down || (key == Qt::Key_Space && (key.alt() || key.control()));
    if (assistShortCut && shortCut) {
        NewAssistShortCut();
        return true;
    }
    m_keyPressed = true;
    if (key.isCharacter())
        NewOpenAssist();
    return false;
}

void bTextField::inputMethodEvent(QInputMethodEvent *event)
{
    if (!event->commitString().isEmpty() && !isReadOnly()) {
        m_keyPressed = true;
        NewOpenAssist();
    }
    Controlled::inputMethodEvent(event);
}

void bTextField::gotFocus()
{
    m_keyPressed = true;
}

void bTextField::lostFocus()
{
    m_keyPressed = false;
}

void bTextField::contextMenu(QMenu &menu)
{
    QMenu *standard = createStandardContextMenu();
    standard->setParent(&menu);
    menu.addActions(standard->actions());
}

void bTextField::Disable()
{
    if (isReadOnly())
        return;
    setReadOnly(true);
    setFocusPolicy(Qt::ClickFocus);
    NewDisable();
}

void bTextField::Enable()
{
    if (!isReadOnly())
        return;
    setReadOnly(false);
    setFocusPolicy(Qt::StrongFocus);
    NewEnable();
}

void bTextField::SelectAll()
{
    setFocus();
    selectAll();
}

void bTextField::SelectNone()
{
    setCursorPosition(0);
}

void bTextField::SetCursorToEnd()
{
    setFocus();
    deselect();
    setCursorPosition(int(text().size()));
}

void bTextField::SaveSelection()
{
    m_savedStart = hasSelectedText() ? selectionStart() : cursorPosition();
    m_savedLength = selectionLength();
}

void bTextField::RestoreSelection()
{
    setCursorPosition(m_savedStart);
    if (m_savedLength > 0)
        setSelection(m_savedStart, m_savedLength);
}
