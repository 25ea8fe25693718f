#include "ui/textarea.h"

template class Controlled<QPlainTextEdit>;
template class TextInput<ControlledView<QPlainTextEdit>>;

bTextArea::bTextArea(const QString &text) : TextInput(text)
{
    setTabChangesFocus(true);
    connect(this, &QPlainTextEdit::textChanged, this, [this] {
        NewTextChange();
        markHolder();
    });
    connect(this, &QPlainTextEdit::selectionChanged, this, [this] { NewSelChange(); });
}

bTextArea::~bTextArea() = default;

// Return begins a new line; the other keys may move on.
bool bTextArea::keyDown(const Key &key)
{
    return !(key.isReturn() && IsEnabled()) && movesOn(key);
}

bTextArea::Content bTextArea::content() const
{
    return {document()->isUndoAvailable(), document()->isRedoAvailable(), textCursor().hasSelection(),
            !document()->isEmpty()};
}

// A text that can't be edited is grey, as such a field.
void bTextArea::changeEvent(QEvent *event)
{
    if (event->type() == QEvent::ReadOnlyChange)
        viewport()->setBackgroundRole(isReadOnly() ? QPalette::AlternateBase : QPalette::Base);
    TextInput::changeEvent(event);
}

QSize bTextArea::sizeHint() const
{
    return {fontMetrics().averageCharWidth() * 40, fontMetrics().lineSpacing() * 5 + 10};
}

QSize bTextArea::minimumSizeHint() const
{
    return {fontMetrics().averageCharWidth() * 12, fontMetrics().lineSpacing() * 2 + 10};
}
