#include "views/forms/scriptfield.h"

#include "business/masterdata/formularnt.h"
#include "core/text.h"
#include "views/forms/scriptlayout.h"

#include <QPainter>
#include <QRegularExpression>

static QTextDocument &scriptDocument(QPlainTextEdit &field)
{
    auto *document = new QTextDocument(&field);
    document->setDocumentLayout(new ScriptLayout(document));
    QFont font(u"Monaco"_s, 10);
    font.setStyleHint(QFont::Monospace);
    document->setDefaultFont(font);
    field.setFont(font);
    field.setDocument(document);
    return *document;
}

FTVXScriptField::FTVXScriptField() : colours(scriptDocument(*this), palette())
{
    setSoftwrap(false);
    m_numbers.setParent(this);
    m_numbers.NewPaint = [this](QPainter &painter) { paintNumbers(painter); };
    setViewportMargins(numbersWidth(), 0, 0, 0);
    connect(this, &QPlainTextEdit::updateRequest, &m_numbers, [this] { m_numbers.update(); });
}

// Opened and closed quotes, and whatever else belongs to the text, stay as they are.
void FTVXScriptField::setScript(const QString &script)
{
    setText(mLookupAndFormat::TrimWhiteSpace(script).replace(u'\r', u'\n'));
    document()->setModified(false);
}

QString FTVXScriptField::script() const
{
    return mLookupAndFormat::TrimWhiteSpace(text().replace(u'\n', u'\r'));
}

void FTVXScriptField::replaceSelection(const QString &text, qsizetype selectFrom, qsizetype selectLength)
{
    if (!IsEnabled())
        return;
    QTextCursor cursor = textCursor();
    const int start = cursor.selectionStart() + int(selectFrom);
    cursor.insertText(text);
    cursor.setPosition(start);
    cursor.setPosition(start + int(selectLength), QTextCursor::KeepAnchor);
    setTextCursor(cursor);
}

void FTVXScriptField::replaceAll(const QString &text)
{
    showErrorLine(-1); // it would stand in the new text
    selectAll();
    replaceSelection(text, text.size(), 0);
}

void FTVXScriptField::keyPressEvent(QKeyEvent *event)
{
    if (words.takes(*event))
        return event->ignore();
    bTextArea::keyPressEvent(event);
    words.offer();
}

// Pasted lines are indented already.
void FTVXScriptField::insertText(const QString &text)
{
    static const QRegularExpression indentation(u"\\n[ \\t]+"_s);
    bTextArea::insertText(QString(text).replace(indentation, u"\n"_s).replace(u'\t', u' '));
}

bool FTVXScriptField::selectNext(const QString &text)
{
    const QTextCursor found = document()->find(text, textCursor().selectionEnd());
    if (text.isEmpty() || found.isNull())
        return false;
    setTextCursor(found);
    return true;
}

QString FTVXScriptField::wordAtCaret() const
{
    const auto belongs = [](QChar c) {
        return (c.unicode() < 128 && c.isLetterOrNumber()) || c == u'\'' || c.unicode() >= 128;
    };
    const QString line = textCursor().block().text();
    qsizetype start = textCursor().positionInBlock(), end = start;
    while (start > 0 && belongs(line[start - 1]))
        --start;
    while (end < line.size() && belongs(line[end]))
        ++end;
    return line.mid(start, end - start);
}

void FTVXScriptField::showErrorLine(int line)
{
    const QTextBlock wrong = document()->findBlockByNumber(line);
    if (!wrong.isValid())
        return setExtraSelections({});
    QTextEdit::ExtraSelection mark;
    mark.cursor = QTextCursor(wrong);
    mark.format.setProperty(QTextFormat::FullWidthSelection, true);
    mark.format.setBackground(QColor(255, 134, 164, 150));
    setExtraSelections({mark});
    setTextCursor(mark.cursor);
    centerCursor();
}

// The numbers

int FTVXScriptField::numbersWidth() const
{
    return fontMetrics().horizontalAdvance(u"88888"_s) + 10;
}

void FTVXScriptField::resizeEvent(QResizeEvent *event)
{
    bTextArea::resizeEvent(event);
    const QRect inside = contentsRect();
    m_numbers.setGeometry(inside.left(), inside.top(), numbersWidth(), inside.height());
}

// A wrapped line has a dot beside its further ones.
void FTVXScriptField::paintNumbers(QPainter &painter)
{
    const int right = m_numbers.width() - 1;
    painter.fillRect(m_numbers.rect(), palette().color(QPalette::AlternateBase));
    painter.fillRect(right, 0, 1, m_numbers.height(), palette().color(QPalette::Mid));
    painter.setFont(font());
    painter.setPen(palette().color(QPalette::PlaceholderText));
    for (QTextBlock line = firstVisibleBlock(); line.isValid(); line = line.next()) {
        const QRectF place = blockBoundingGeometry(line).translated(contentOffset());
        if (place.top() > m_numbers.height())
            break;
        for (int i = 0; i < line.layout()->lineCount(); ++i) {
            const QRectF part(0, place.top() + line.layout()->lineAt(i).y(), right - 5,
                              fontMetrics().height());
            painter.drawText(part, Qt::AlignRight, i == 0 ? QString::number(line.blockNumber() + 1) : u"."_s);
        }
    }
}
