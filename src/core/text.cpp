#include "core/text.h"

#include "core/codepages.h"
#include "core/numbers.h"

#include <QCollator>
#include <stdexcept>

bool sameText(QStringView a, QStringView b)
{
    return a.size() == b.size() && a.compare(b, Qt::CaseInsensitive) == 0;
}

bool containsText(QStringView text, QStringView part)
{
    return text.contains(part, Qt::CaseInsensitive);
}

int compareText(QStringView a, QStringView b)
{
    static const QCollator collator = [] {
        QCollator result{QLocale(QLocale::German)};
        result.setCaseSensitivity(Qt::CaseInsensitive);
        return result;
    }();
    return collator.compare(a, b);
}

// Half a pair, as cutting leaves it, is a character of its own.
static int placesAt(QStringView text, qsizetype place)
{
    const bool pair = text[place].isHighSurrogate() && place + 1 < text.size();
    return pair && text[place + 1].isLowSurrogate() ? 2 : 1;
}

qsizetype characterCount(QStringView text)
{
    qsizetype count = 0;
    for (qsizetype place = 0; place < text.size(); ++count)
        place += placesAt(text, place);
    return count;
}

qsizetype placesOf(QStringView text, qsizetype characters)
{
    qsizetype places = 0;
    for (; characters > 0 && places < text.size(); --characters)
        places += placesAt(text, places);
    return places;
}

namespace mString {

constexpr int most = 999999; // items, and characters of an item

static QString sixDigits(qsizetype number)
{
    if (number > most)
        throw std::length_error("a packed list holds at most 999,999 items and characters of an item");
    return QString::number(number).rightJustified(6, u'0');
}

QString ArrayToCLOB(const QStringList &items)
{
    if (items.isEmpty())
        return {};
    QString packed = sixDigits(items.size());
    for (const QString &item : items)
        packed += sixDigits(characterCount(item)) + item;
    return packed;
}

QStringList CLOBToArray(QStringView packed)
{
    QStringList items;
    const int count = std::min(iCDbl(packed.left(6)), most); // "1e0009" is a number too
    packed = packed.mid(6);
    for (int i = 0; i < count; ++i) {
        const int length = iCDbl(packed.left(6));
        packed = packed.mid(6);
        const qsizetype places = placesOf(packed, length);
        items << packed.left(places).toString();
        packed = packed.mid(places);
    }
    return items;
}

QByteArray EncodeString(QStringView text, int encoding)
{
    // Names of files may have the accent apart, which the small encodings lack.
    const auto composed = [text] { return text.toString().normalized(QString::NormalizationForm_C); };
    switch (encoding) {
    case MacRoman:
        return encode(composed(), Codepage::MacRoman);
    case IsoLatin1: // as Windows has it, with the euro and more quotes
        return encode(composed(), Codepage::Windows1252);
    case Utf8:
        return text.toUtf8();
    default:
        return {};
    }
}

QString DecodeString(QByteArrayView bytes, int encoding)
{
    switch (encoding) {
    case MacRoman:
        return decode(bytes, Codepage::MacRoman);
    case IsoLatin1:
        return decode(bytes, Codepage::Windows1252);
    case Utf8:
        return QString::fromUtf8(bytes);
    default:
        return {};
    }
}

bool DeleteControlChars(QString &text)
{
    const qsizetype before = text.size();
    text.removeIf([](QChar c) { return c < u' '; });
    return text.size() != before;
}

QString DeleteTextQuotes(const QString &text, QChar quote)
{
    if (quote.isNull() || !text.startsWith(quote) || !text.endsWith(quote))
        return text;
    return text.mid(1, text.size() - 2);
}

QString SeparatString(QString value, QStringView mask, QChar separator)
{
    value.remove(separator);
    if (value.isEmpty() || !mask.contains(separator))
        return value;
    QString result;
    qsizetype next = 0;
    for (const QChar place : mask) {
        if (place == separator)
            result += separator;
        else if (next < value.size())
            result += value[next++];
        else if (place != u'#')
            result += place;
    }
    return result;
}

} // namespace mString

namespace mStringUtils {

QString ErsetzeAlleZeichen(QString text, QStringView characters, const QString &replacement)
{
    for (const QChar c : characters)
        text.replace(c, replacement, Qt::CaseInsensitive);
    return text;
}

QString Remove(const QString &text, QStringView characters)
{
    QString result = text;
    return result.removeIf([&](QChar c) { return characters.contains(c); });
}

QString RemoveDoublettes(const QString &text, QChar character)
{
    QString result;
    for (const QChar c : text) {
        if (c.toLower() != character.toLower() || !result.endsWith(c, Qt::CaseInsensitive))
            result += c;
    }
    return result;
}

qsizetype InStrQuoted(qsizetype start, QStringView text, QChar quote, QStringView searched)
{
    while (true) {
        const qsizetype found = text.indexOf(searched, start);
        const qsizetype open = text.indexOf(quote, start);
        if (found < 0 || open < 0 || found < open)
            return found;
        const qsizetype close = text.indexOf(quote, open + 1);
        if (close < 0)
            return -1;
        start = close + 1;
    }
}

QStringList SplitQuoted(const QString &text, const QString &delimiter, QChar quote, bool removeQuotes)
{
    if (delimiter.isEmpty() || !text.contains(delimiter))
        return {text};
    if (!text.contains(quote))
        return text.split(delimiter);
    QStringList items;
    qsizetype start = 0;
    while (true) {
        const qsizetype end = InStrQuoted(start, text, quote, delimiter);
        QString item = end < 0 ? text.mid(start) : text.mid(start, end - start);
        if (removeQuotes && item.startsWith(quote)) {
            item.remove(0, 1);
            if (item.endsWith(quote))
                item.chop(1);
        }
        items << item;
        if (end < 0)
            return items;
        start = end + delimiter.size();
    }
}

} // namespace mStringUtils
