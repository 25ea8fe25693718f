#include "print/richtext.h"

#include <QHash>
#include <QStack>

namespace {

class RichTextReader {
public:
    RichTextReader(const QString &source, const TextStyle &base) : m_source(source), m_base(base) {}

    QList<TextRun> read()
    {
        if (!m_source.startsWith(u"{\\rtf"))
            return {{m_source, m_base}};
        while (m_at < m_source.size() && m_isWhole)
            readNext();
        if (!m_isWhole || !m_groups.isEmpty())
            return {{plainText(), m_base}};
        if (!m_runs.isEmpty() && m_runs.last().text.endsWith(u'\n')) // it ends the text, not only a paragraph
            m_runs.last().text.chop(1);
        return m_runs;
    }

private:
    enum Part { Text, Fonts, Colours, Nothing };
    struct Format {
        Part part = Text;
        int font = 0, colour = 0;
        int size = 12;
        bool bold = false, italic = false, underline = false;
        int substitutes = 1; // that follow a letter of its own number, for older readers
    };

    void readNext()
    {
        const QChar c = m_source[m_at++];
        if (c == u'{') {
            m_groups.push(m_format);
        } else if (c == u'}') {
            m_format = m_groups.pop();
            if (m_groups.isEmpty()) // what follows is not the text's
                m_at = m_source.size();
        } else if (c == u'\\') {
            readControl();
        } else if (c != u'\r' && c != u'\n') {
            add(c);
        }
    }

    void readControl()
    {
        const qsizetype start = m_at;
        while (m_at < m_source.size() && m_source[m_at].unicode() < 128 && m_source[m_at].isLetter())
            ++m_at;
        if (m_at == start)
            return readSymbol();
        const QString word = m_source.mid(start, m_at - start);
        const qsizetype number = m_at;
        if (m_at < m_source.size() && m_source[m_at] == u'-')
            ++m_at;
        while (m_at < m_source.size() && m_source[m_at].isDigit())
            ++m_at;
        const int value = m_at > number ? QStringView(m_source).mid(number, m_at - number).toInt() : 1;
        if (m_at < m_source.size() && m_source[m_at] == u' ')
            ++m_at;
        obey(word, value);
    }

    void readSymbol()
    {
        const QChar symbol = m_at < m_source.size() ? m_source[m_at++] : QChar();
        if (symbol == u'\'') {
            bool isNumber = false;
            const int code = m_source.mid(m_at, 2).toInt(&isNumber, 16);
            m_isWhole = m_isWhole && isNumber;
            m_at += 2;
            if (isNumber)
                add(letterOf(code));
        } else if (symbol == u'*') { // a part that only its writer knows
            m_format.part = Nothing;
        } else if (symbol == u'~') {
            add(QChar::Nbsp);
        } else if (symbol == u'_') {
            add(QChar(0x2011));
        } else if (symbol == u'\r' || symbol == u'\n') {
            add(u'\n');
        } else if (symbol == u'\\' || symbol == u'{' || symbol == u'}') {
            add(symbol);
        } else {
            m_isWhole = m_isWhole && !symbol.isNull();
        }
    }

    // In the character set of Western Europe.
    static QChar letterOf(int code)
    {
        static const QStringView special = u"€ ‚ƒ„…†‡ˆ‰Š‹Œ Ž  ‘’“”•–—˜™š›œ žŸ";
        return code >= 0x80 && code < 0xa0 ? special[code - 0x80] : QChar(code);
    }

    // Without a number it is 1. What is not known here is passed over.
    void obey(const QString &word, int number)
    {
        static const QHash<QString, Part> parts{{u"fonttbl"_s, Fonts},      {u"colortbl"_s, Colours},
                                                {u"stylesheet"_s, Nothing}, {u"info"_s, Nothing},
                                                {u"pict"_s, Nothing},       {u"header"_s, Nothing},
                                                {u"footer"_s, Nothing},     {u"footnote"_s, Nothing}};
        static const QHash<QString, char16_t> letters{
            {u"par"_s, u'\n'},      {u"line"_s, u'\n'},    {u"tab"_s, u'\t'},   {u"endash"_s, u'–'},
            {u"emdash"_s, u'—'},    {u"bullet"_s, u'•'},   {u"lquote"_s, u'‘'}, {u"rquote"_s, u'’'},
            {u"ldblquote"_s, u'“'}, {u"rdblquote"_s, u'”'}};
        static const QHash<QString, void (*)(Format &, int)> styles{
            {u"plain"_s, [](Format &f, int) { f = {.part = f.part, .substitutes = f.substitutes}; }},
            {u"f"_s, [](Format &f, int font) { f.font = font; }},
            {u"fs"_s, [](Format &f, int halfPoints) { f.size = halfPoints / 2; }},
            {u"cf"_s, [](Format &f, int colour) { f.colour = colour; }},
            {u"b"_s, [](Format &f, int on) { f.bold = on; }},
            {u"i"_s, [](Format &f, int on) { f.italic = on; }},
            {u"ul"_s, [](Format &f, int on) { f.underline = on; }},
            {u"ulnone"_s, [](Format &f, int) { f.underline = false; }},
            {u"uc"_s, [](Format &f, int count) { f.substitutes = count; }}};
        static const QHash<QString, void (QColor::*)(int)> shares{
            {u"red"_s, &QColor::setRed}, {u"green"_s, &QColor::setGreen}, {u"blue"_s, &QColor::setBlue}};
        if (letters.contains(word)) {
            add(letters[word]);
        } else if (parts.contains(word)) {
            m_format.part = parts[word];
        } else if (styles.contains(word)) {
            styles[word](m_format, number);
        } else if (shares.contains(word)) {
            (m_colour.*shares[word])(qBound(0, number, 255));
        } else if (word == u"u") {
            add(QChar(char16_t(number)));
            m_toSkip = m_format.substitutes;
        }
    }

    void add(QChar c)
    {
        if (m_toSkip > 0) {
            --m_toSkip;
        } else if (m_format.part == Text) {
            const TextStyle style = styleOf(m_format);
            if (m_runs.isEmpty() || m_runs.last().style != style)
                m_runs.append({{}, style});
            m_runs.last().text += c;
        } else if (m_format.part == Fonts && c != u';') {
            m_fonts[m_format.font] += c;
        } else if (m_format.part == Colours && c == u';') { // the first one is the base's
            m_colours << (m_colours.isEmpty() ? m_base.textColor : m_colour);
            m_colour = Qt::black;
        }
    }

    TextStyle styleOf(const Format &format) const
    {
        TextStyle style = m_base;
        if (style.textFont.isEmpty())
            style.textFont = style.textFontPDF = m_fonts.value(format.font);
        style.textSize = int(m_base.textSize * (format.size >= 14 ? 1.4 : format.size <= 8 ? .8 : 1));
        style.textSize = qMax(style.textSize, 1);
        style.textBold |= format.bold;
        style.textItalic |= format.italic;
        style.textUnderline |= format.underline;
        style.textColor = m_colours.value(format.colour, m_base.textColor);
        return style;
    }

    QString plainText() const
    {
        QString text;
        for (const TextRun &run : m_runs)
            text += run.text;
        return text;
    }

    const QString m_source;
    const TextStyle m_base;
    qsizetype m_at = 0;
    bool m_isWhole = true;
    int m_toSkip = 0;
    Format m_format;
    QStack<Format> m_groups;
    QHash<int, QString> m_fonts;
    QList<QColor> m_colours;
    QColor m_colour = Qt::black;
    QList<TextRun> m_runs;
};

} // namespace

QList<TextRun> readRichText(const QString &source, const TextStyle &base)
{
    return RichTextReader(source, base).read();
}
