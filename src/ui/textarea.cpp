#include "ui/textarea.h"

bTextArea::bTextArea(const QString &text) : ControlledView(text)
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
    ControlledView::changeEvent(event);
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
