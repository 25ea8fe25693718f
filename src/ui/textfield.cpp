#include "ui/textfield.h"

#include "core/text.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QRegularExpression>

namespace {

// Line breaks and tabs become a blank between the words that they part; other control characters go.
QString oneLine(QString text)
{
    static const QRegularExpression breaks(u"[ ]*[\\t\\n\\v\\f\\r\\x{2028}\\x{2029}]\\s*"_s);
    static const QRegularExpression outer(u"^%1|%1$"_s.arg(breaks.pattern()));
    text.remove(outer).replace(breaks, u" "_s);
    mString::DeleteControlChars(text);
    return text;
}

} // namespace

bTextField::bTextField(const QString &text) : InputControl(text)
{
    connect(this, &QLineEdit::textChanged, this, [this] { changed(); });
    connect(this, &QLineEdit::selectionChanged, this, [this] { NewSelChange(); });
}

void bTextField::changed()
{
    const QString clean = oneLine(text());
    if (clean != text() && inputMask().isEmpty()) {
        const auto place = oneLine(text().left(cursorPosition())).size();
        setText(clean); // tells the change
        return setCursorPosition(int(place));
    }
    textChange();
    NewTextChange();
    markHolder();
    m_keyPressed = false;
}

bool bTextField::keyDown(const Key &key)
{
    if (movesOn(key))
        return true;
    if (!IsEnabled())
        return false;
    if (assistShortCut && (key == Qt::Key_Down || (key == Qt::Key_Space && (key.alt() || key.control())))) {
        NewAssistShortCut();
        return true;
    }
    m_keyPressed = true;
    if (key.isCharacter())
        NewOpenAssist();
    return false;
}

void bTextField::keyPressEvent(QKeyEvent *event)
{
    event->matches(QKeySequence::Paste) ? edit(EditCommand::Paste) : InputControl::keyPressEvent(event);
}

// Accents and other scripts come this way and not as keys.
void bTextField::inputMethodEvent(QInputMethodEvent *event)
{
    if (!event->commitString().isEmpty() && IsEnabled()) {
        m_keyPressed = true;
        NewOpenAssist();
    }
    InputControl::inputMethodEvent(event);
}

bool bTextField::canEdit(EditCommand command) const
{
    const bool secret = echoMode() != Normal;
    switch (command) {
    case EditCommand::Undo:
        return IsEnabled() && isUndoAvailable();
    case EditCommand::Redo:
        return IsEnabled() && isRedoAvailable();
    case EditCommand::Cut:
        return IsEnabled() && hasSelectedText() && !secret;
    case EditCommand::Copy:
        return hasSelectedText() && !secret;
    case EditCommand::Paste:
        return IsEnabled() && !QGuiApplication::clipboard()->text().isEmpty();
    case EditCommand::Clear:
        return IsEnabled() && hasSelectedText();
    case EditCommand::SelectAll:
        return !text().isEmpty();
    case EditCommand::SelectNone:
        return hasSelectedText();
    }
    return false;
}

void bTextField::edit(EditCommand command)
{
    if (!canEdit(command))
        return;
    switch (command) {
    case EditCommand::Undo:
        return undo();
    case EditCommand::Redo:
        return redo();
    case EditCommand::Cut:
        return cut();
    case EditCommand::Copy:
        return copy();
    case EditCommand::Paste:
        return insert(oneLine(QGuiApplication::clipboard()->text()));
    case EditCommand::Clear:
        return del();
    case EditCommand::SelectAll:
        return SelectAll();
    case EditCommand::SelectNone:
        return home(false);
    }
}

void bTextField::Disable()
{
    if (!IsEnabled())
        return;
    setReadOnly(true);
    setFocusPolicy(Qt::ClickFocus);
    NewDisable();
}

void bTextField::Enable()
{
    if (IsEnabled())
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

void bTextField::SetCursorToEnd()
{
    setFocus();
    end(false);
}
