#include "views/forms/scriptwords.h"

#include "core/text.h"

#include <QAbstractItemView>
#include <QKeyEvent>
#include <QRegularExpression>
#include <QScrollBar>
#include <QTextBlock>

ScriptWords::ScriptWords(QPlainTextEdit &script) : m_script(script)
{
    setModel(&m_words);
    setWidget(&script);
    setCaseSensitivity(Qt::CaseInsensitive);
    setModelSorting(CaseInsensitivelySortedModel);
    connect(this, qOverload<const QString &>(&QCompleter::activated), this,
            [this](const QString &word) { insert(word); });
}

void ScriptWords::add(const QStringList &words)
{
    QStringList all = m_words.stringList() + words;
    all.sort(Qt::CaseInsensitive);
    all.removeDuplicates();
    m_words.setStringList(all);
}

bool ScriptWords::takes(const QKeyEvent &key) const
{
    const bool isChosen = popup()->isVisible() && popup()->currentIndex().isValid();
    return isChosen &&
           (key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter || key.key() == Qt::Key_Tab);
}

void ScriptWords::offer()
{
    constexpr int fewest = 3; // letters
    static const QRegularExpression lastWord(u"[#\\w]+$"_s);
    const QTextCursor caret = m_script.textCursor();
    const QString before = caret.block().text().first(caret.positionInBlock());
    const bool isText = before.startsWith(u'\'') || before.count(u'"') % 2 == 1;
    const QString typed = lastWord.match(before).captured();
    setCompletionPrefix(typed);
    const bool isWhole = completionCount() == 1 && sameText(currentCompletion(), typed);
    if (isText || typed.size() < fewest || completionCount() == 0 || isWhole)
        return popup()->hide();
    QRect place = m_script.cursorRect().translated(m_script.viewport()->pos());
    place.setWidth(popup()->sizeHintForColumn(0) + popup()->verticalScrollBar()->sizeHint().width());
    complete(place);
}

void ScriptWords::insert(const QString &word)
{
    QTextCursor caret = m_script.textCursor();
    caret.movePosition(QTextCursor::Left, QTextCursor::KeepAnchor, int(completionPrefix().size()));
    caret.insertText(word);
    m_script.setTextCursor(caret);
}
