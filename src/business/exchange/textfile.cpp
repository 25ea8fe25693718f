#include "business/exchange/textfile.h"

#include <QIODevice>

TextFile::TextFile(const cTextDefinition &definition, QIODevice &target)
    : m_target(target),
      m_separator(cTextDefinition::SeparatorFeldGetValue(definition.sepFeld)),
      m_end(cTextDefinition::SeparatorSatzGetValue(definition.sepSatz)),
      m_quote(cTextDefinition::TextQuoteGetValue(definition.quoteText)),
      m_encoding(std::clamp<int>(definition.plattform, mString::MacRoman, mString::Utf8)),
      m_keepsLines(!m_quote.isEmpty() && !sameText(definition.bereich, u"Buchungen"))
{
}

void TextFile::add(const QStringList &texts)
{
    m_line.resize(0); // keeps its room
    for (qsizetype i = 0; i < texts.size(); ++i) {
        if (i > 0)
            m_line += m_separator;
        addColumn(texts[i]);
    }
    m_line += m_end;
    const QString line = m_line.normalized(QString::NormalizationForm_C);
    const QByteArray bytes = mString::EncodeString(line, m_encoding);
    if (m_encoding != mString::Utf8 && bytes.count('?') > line.count(u'?'))
        findMissing(line);
    m_complete &= m_target.write(bytes) == bytes.size();
}

static bool isBreak(QChar c)
{
    return QStringView(u"\r\n\t\u2028\u2029").contains(c);
}

static bool isControl(QChar c)
{
    return c < u' ' || (c > u'~' && (c < QChar(0xa0) || isBreak(c)));
}

// Each control character becomes a blank, and so does each end of a line unless it may stay.
static QString cleaned(QString text, bool keepsLines)
{
    if (!keepsLines)
        text.replace(u"\r\n"_s, u" "_s);
    for (QChar &c : text)
        if (isControl(c) && !(keepsLines && isBreak(c)))
            c = u' ';
    return text;
}

// Who wants no quotes gets them only around a text that would else end its column, or look quoted.
void TextFile::addColumn(const QString &text)
{
    const QString column = std::ranges::none_of(text, isControl) ? text : cleaned(text, m_keepsLines);
    const QString quote = m_quote.isEmpty() ? u"\""_s : m_quote;
    if (m_quote.isEmpty() && !column.contains(m_separator) && !column.startsWith(quote))
        m_line += column;
    else
        m_line += quote + QString(column).replace(quote, quote + quote) + quote;
}

void TextFile::findMissing(const QString &line)
{
    for (const char32_t code : line.toUcs4()) {
        const QString letter = QString::fromUcs4(&code, 1);
        if (code != U'?' && !m_missing.contains(letter) &&
            mString::EncodeString(letter, m_encoding).startsWith('?'))
            m_missing << letter;
    }
}
