#include "ui/textarea.h"

#include <QPointer>

bTextArea::bTextArea(const QString &text) : InputControl(text)
{
    setTabChangesFocus(true);
    connect(this, &QPlainTextEdit::textChanged, this, [this] {
        NewTextChange();
        markHolder();
    });
    connect(this, &QPlainTextEdit::selectionChanged, this, [this] { NewSelChange(); });
}

// Return begins a new line; the other keys may move on.
bool bTextArea::keyDown(const Key &key)
{
    return !(key.isReturn() && IsEnabled()) && movesOn(key);
}

// The mouse acts on the inner area, which the toolkit treats as a control of its own.
bool bTextArea::viewportEvent(QEvent *event)
{
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
    case QEvent::Wheel:
    case QEvent::ContextMenu:
    case QEvent::ToolTip:
    case QEvent::DragEnter:
    case QEvent::DragMove:
    case QEvent::Drop: {
        const QPointer<QWidget> alive(this);
        const bool done = before(*event) || QPlainTextEdit::viewportEvent(event);
        if (alive)
            after(*event);
        return done;
    }
    default:
        return QPlainTextEdit::viewportEvent(event);
    }
}

bool bTextArea::canEdit(EditCommand command) const
{
    const bool selected = textCursor().hasSelection();
    switch (command) {
    case EditCommand::Undo:
        return IsEnabled() && document()->isUndoAvailable();
    case EditCommand::Redo:
        return IsEnabled() && document()->isRedoAvailable();
    case EditCommand::Cut:
    case EditCommand::Clear:
        return IsEnabled() && selected;
    case EditCommand::Paste:
        return IsEnabled() && canPaste();
    case EditCommand::SelectAll:
        return !document()->isEmpty();
    case EditCommand::Copy:
    case EditCommand::SelectNone:
        return selected;
    }
    return false;
}

void bTextArea::edit(EditCommand command)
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
        return paste();
    case EditCommand::Clear:
        return textCursor().removeSelectedText();
    case EditCommand::SelectAll:
        return SelectAll();
    case EditCommand::SelectNone:
        return moveCursor(QTextCursor::Start);
    }
}

void bTextArea::Disable()
{
    if (!IsEnabled())
        return;
    setReadOnly(true);
    setFocusPolicy(Qt::ClickFocus);
    NewDisable();
}

void bTextArea::Enable()
{
    if (IsEnabled())
        return;
    setReadOnly(false);
    setFocusPolicy(Qt::StrongFocus);
    NewEnable();
}

// A text that can't be edited is grey, as such a field.
void bTextArea::changeEvent(QEvent *event)
{
    if (event->type() == QEvent::ReadOnlyChange)
        viewport()->setBackgroundRole(isReadOnly() ? QPalette::AlternateBase : QPalette::Base);
    InputControl::changeEvent(event);
}

void bTextArea::SelectAll()
{
    setFocus();
    selectAll();
}

void bTextArea::SetCursorToEnd()
{
    setFocus();
    moveCursor(QTextCursor::End);
}

QSize bTextArea::sizeHint() const
{
    return {fontMetrics().averageCharWidth() * 40, fontMetrics().lineSpacing() * 5 + 10};
}

QSize bTextArea::minimumSizeHint() const
{
    return {fontMetrics().averageCharWidth() * 12, fontMetrics().lineSpacing() * 2 + 10};
}
