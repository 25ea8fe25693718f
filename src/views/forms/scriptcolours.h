// Colours the words of a script: commands and functions, texts, numbers and comments.
#pragma once

#include "core/types.h"

#include <QSet>
#include <QStringList>
#include <QSyntaxHighlighter>

class ScriptColours : public QSyntaxHighlighter {
public:
    ScriptColours(QTextDocument &script, const QPalette &palette);

    void setKeywords(const QStringList &words);

protected:
    void highlightBlock(const QString &line) override;

private:
    enum Kind { Keyword, Comment, Text, Whole, Decimal, Other };
    Kind kindOf(QStringView token) const;

    QColor m_colours[Other];
    QSet<QString> m_keywords;
};
