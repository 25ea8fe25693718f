#include "ui/textfield.h"

#include "core/text.h"

#include <QKeyEvent>
#include <QRegularExpression>
#include <algorithm>

template class Controlled<QLineEdit>;
template class TextInput<InputControl<QLineEdit>>;

namespace {

// Line breaks and tabs become a blank between the words that they part; other control characters go.
QString oneLine(QString text)
{
    static const QRegularExpression breaks(u"(?<! )[ ]*[\\t\\n\\v\\f\\r\\x{2028}\\x{2029}]\\s*"_s);
    static const QRegularExpression outer(u"^%1|%1$"_s.arg(breaks.pattern()));
    text.remove(outer).replace(breaks, u" "_s);
    mString::DeleteControlChars(text);
    return text;
}

} // namespace

EnteredText::EnteredText(const QLineEdit *field)
{
    if (!field)
        return;
    m_text = field->text();
    m_isModified = field->isModified();
    m_cursor = field->cursorPosition();
    m_selected = field->selectionStart() == m_cursor ? -field->selectionLength() : field->selectionLength();
}

void EnteredText::putBack(QLineEdit &field) const
{
    if (field.text() != m_text) {
        field.setText(m_text); // which leads to its end
        field.setModified(m_isModified);
    }
    field.setSelection(m_cursor - m_selected, m_selected);
}

bTextField::bTextField(const QString &text) : TextInput(text)
{
    connect(this, &QLineEdit::textChanged, this, [this] { changed(); });
    connect(this, &QLineEdit::selectionChanged, this, [this] { NewSelChange(); });
    connect(this, &QLineEdit::inputRejected, this,
            [this] { NewValidationError(QLineEdit::text(), cursorPosition()); });
}

bTextField::~bTextField() = default;

void bTextField::changed()
{
    const QString clean = oneLine(text());
    if (clean != text() && inputMask().isEmpty()) {
        const auto place = oneLine(text().left(cursorPosition())).size();
        setText(clean); // tells the change
        return setCursorPosition(int(place));
    }
    if (std::exchange(m_isTyping, false) && complete())
        return;
    if (!QLineEdit::hasFocus() && !isModified()) // set by code
        home(false);
    textChange();
    NewTextChange();
    markHolder();
    m_keyPressed = false;
}

bool bTextField::complete()
{
    const QString typed = text(), whole = completion ? completion(typed) : typed;
    const int place = cursorPosition();
    if (whole == typed || (whole.size() > typed.size() && place < typed.size()))
        return false;
    selectAll();
    insert(whole); // tells the change, and can be undone
    setCursorPosition(place);
    if (whole.size() > typed.size())
        setSelection(int(whole.size()), int(typed.size() - whole.size()));
    return true;
}

bool bTextField::keyDown(const Key &key)
{
    m_isTyping = false;
    if (movesOn(key))
        return true;
    if (!IsEnabled())
        return false;
    if (completion && key == Qt::Key_Right && !key.modifiers && hasSelectedText()) {
        end(false); // what was completed is written on
        return true;
    }
    if (assistShortCut && (key == Qt::Key_Down || (key == Qt::Key_Space && (key.alt() || key.control())))) {
        NewAssistShortCut();
        return true;
    }
    m_keyPressed = true;
    m_isTyping = key.isCharacter();
    if (m_isTyping)
        NewOpenAssist();
    return false;
}

void bTextField::SaveSelection()
{
    m_savedStart = hasSelectedText() ? selectionStart() : cursorPosition();
    m_savedLength = selectionLength();
}

void bTextField::RestoreSelection()
{
    setSelection(std::min<int>(m_savedStart, text().size()), m_savedLength);
}

void bTextField::gotFocus()
{
    TextInput::gotFocus();
    if (!hasSelectedText())
        end(false);
}

// A long text is read from its beginning, and written on at its end.
void bTextField::lostFocus()
{
    TextInput::lostFocus();
    home(false);
}

void bTextField::keyPressEvent(QKeyEvent *event)
{
    const bool isDecimal = event->key() == Qt::Key_Period || event->key() == Qt::Key_Comma;
    if (!isDecimal || !(event->modifiers() & Qt::KeypadModifier) || separator().isEmpty())
        return TextInput::keyPressEvent(event);
    QKeyEvent typed(event->type(), event->key(), event->modifiers(), separator());
    TextInput::keyPressEvent(&typed);
}

// Accents and other scripts come this way and not as keys.
void bTextField::inputMethodEvent(QInputMethodEvent *event)
{
    if (!event->commitString().isEmpty() && IsEnabled()) {
        m_keyPressed = m_isTyping = true;
        NewOpenAssist();
    }
    TextInput::inputMethodEvent(event);
}

bTextField::Content bTextField::content() const
{
    return {isUndoAvailable(), isRedoAvailable(), hasSelectedText(), echoMode() != Normal};
}

void bTextField::insertText(const QString &text)
{
    insert(oneLine(text));
}
