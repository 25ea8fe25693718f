#include "business/exchange/textfile.h"

#include <QIODevice>
#include <QRegularExpression>

TextFile::TextFile(const cTextDefinition &definition, QIODevice &target)
    : m_target(target),
      m_separator(cTextDefinition::SeparatorFeldGetValue(definition.sepFeld)),
      m_end(cTextDefinition::SeparatorSatzGetValue(definition.sepSatz)),
      m_quote(cTextDefinition::TextQuoteGetValue(definition.quoteText)),
      m_encoding(std::clamp<int>(definition.plattform, mString::MacRoman, mString::Utf8))
{
}

void TextFile::add(const QStringList &texts)
{
    QStringList columns;
    for (const QString &text : texts)
        columns << column(text);
    const QString line = (columns.join(m_separator) + m_end).normalized(QString::NormalizationForm_C);
    const QByteArray bytes = mString::EncodeString(line, m_encoding);
    if (mString::DecodeString(bytes, m_encoding) != line)
        findMissing(line);
    m_complete &= m_target.write(bytes) == bytes.size();
}

// Who wants no quotes gets them only around a text that would else end its column, or look quoted.
QString TextFile::column(QString text) const
{
    static const QRegularExpression breaks(u"\\r\\n|[\\p{Cc}\\p{Zl}\\p{Zp}]"_s);
    text.replace(breaks, u" "_s);
    const QString quote = m_quote.isEmpty() ? u"\""_s : m_quote;
    if (m_quote.isEmpty() && !text.contains(m_separator) && !text.startsWith(quote))
        return text;
    return quote + text.replace(quote, quote + quote) + quote;
}

void TextFile::findMissing(const QString &line)
{
    for (const char32_t code : line.toUcs4()) {
        const QString letter = QString::fromUcs4(&code, 1);
        if (!m_missing.contains(letter) &&
            mString::DecodeString(mString::EncodeString(letter, m_encoding), m_encoding) != letter)
            m_missing << letter;
    }
}
