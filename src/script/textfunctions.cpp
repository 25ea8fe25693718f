#include "script/textfunctions.h"

#include "core/datetime.h"
#include "core/text.h"
#include "script/operators.h"

#include <QVarLengthArray>
#include <algorithm>

namespace textfunctions {

int codeOf(const QString &text)
{
    if (text.size() > 1 && text[0].isHighSurrogate() && text[1].isLowSurrogate())
        return int(QChar::surrogateToUcs4(text[0], text[1]));
    return text.isEmpty() ? 0 : text[0].unicode();
}

QString character(int code)
{
    const char32_t c = char32_t(code);
    return c > QChar::LastValidCodePoint || QChar::isSurrogate(c) ? u""_s : QString::fromUcs4(&c, 1);
}

QString middle(const QString &text, qint64 start, qint64 count)
{
    if (start < 0)
        count += start;
    const QStringView rest = QStringView(text).mid(placesOf(text, start));
    return rest.left(placesOf(rest, count)).toString();
}

QString lastCharacters(const QString &text, qint64 count)
{
    return text.mid(placesOf(text, characterCount(text) - qMax<qint64>(0, count)));
}

QString trimmedStart(const QString &text)
{
    const auto first = std::find_if_not(text.begin(), text.end(), [](QChar c) { return c.isSpace(); });
    return text.mid(first - text.begin());
}

QString trimmedEnd(const QString &text)
{
    const auto last = std::find_if_not(text.rbegin(), text.rend(), [](QChar c) { return c.isSpace(); });
    return text.left(text.rend() - last);
}

QString capitalised(const QString &text)
{
    QString result = text.toLower();
    bool inWord = false;
    for (QChar &c : result) {
        if (!inWord)
            c = c.toUpper();
        inWord = c.isLetterOrNumber() || (inWord && (c == u'\'' || c == QChar(0x2019)));
    }
    return result;
}

// Tells the places where `search` begins in `text`, until the visitor answers false. It never goes back in
// `text`, so it takes time in proportion to both texts whatever they hold.
template <typename Visit>
static void eachOccurrence(QStringView text, QStringView search, Overlap overlap, Visit visit)
{
    if (search.isEmpty() || search.size() > text.size())
        return;
    const auto same = [](QChar a, QChar b) { return a == b || a.toCaseFolded() == b.toCaseFolded(); };

    // For each beginning of `search`, how much of its end is again a beginning.
    QVarLengthArray<int, 64> again(search.size() + 1);
    again[0] = -1;
    for (int i = 0, j = -1; i < search.size(); again[++i] = ++j) {
        while (j >= 0 && !same(search[i], search[j]))
            j = again[j];
    }

    int matched = 0;
    for (qsizetype i = 0; i < text.size(); ++i) {
        while (matched >= 0 && !same(text[i], search[matched]))
            matched = again[matched];
        if (++matched < search.size())
            continue;
        if (!visit(i + 1 - search.size()))
            return;
        matched = overlap == Overlapping ? again[matched] : 0;
    }
}

qsizetype countOf(const QString &text, const QString &search, Overlap overlap)
{
    qsizetype count = 0;
    eachOccurrence(text, search, overlap, [&](qsizetype) { return ++count; });
    return count;
}

qsizetype positionOf(const QString &text, const QString &search, qint64 start, qint64 occurrence)
{
    const qsizetype before = placesOf(text, start - 1);
    qsizetype found = -1;
    if (occurrence > 0) {
        eachOccurrence(QStringView(text).mid(before), search, Overlapping, [&](qsizetype place) {
            if (--occurrence == 0)
                found = before + place;
            return occurrence > 0;
        });
    }
    return found < 0 ? 0 : characterCount(QStringView(text).left(found)) + 1;
}

QString field(const QString &text, const QString &separator, qint64 index)
{
    qsizetype begin = 0;
    qsizetype end = text.size();
    qint64 number = 1;
    if (index < 1)
        return u""_s;
    eachOccurrence(text, separator, Apart, [&](qsizetype place) {
        if (number == index) {
            end = place;
            return false;
        }
        begin = place + separator.size();
        ++number;
        return true;
    });
    return number == index ? text.mid(begin, end - begin) : u""_s;
}

QString replaced(const QString &text, const QString &search, const QString &replacement, qsizetype times)
{
    QString result;
    qsizetype done = 0;
    eachOccurrence(text, search, Apart, [&](qsizetype place) {
        result += QStringView(text).mid(done, place - done);
        result += replacement;
        checkTextLength(double(result.size()));
        done = place + search.size();
        return --times > 0;
    });
    result += QStringView(text).mid(done);
    return result;
}

int compareExactly(const QString &a, const QString &b)
{
    int order = compareTexts(a, b);
    if (order == 0)
        order = a.compare(b);
    return (order > 0) - (order < 0);
}

QDateTime readDate(const QString &text)
{
    const auto day = [](QStringView words) {
        const QDate date = mDateTime::ParseDateSystem(words);
        return date.isValid() ? date : mDateTime::ConvertStringToDate(words);
    };
    const QStringView words = QStringView(text).trimmed();
    if (words.size() > 100)
        return mDateTime::GetCurrentDateTime();
    const qsizetype blank = words.lastIndexOf(u' ');
    const QTime time = blank < 0 ? QTime() : mDateTime::ParseTimeSystem(words.mid(blank + 1));
    if (time.isValid() && day(words.left(blank)).isValid())
        return mDateTime::moment(day(words.left(blank)), time);
    return day(words).isValid() ? mDateTime::moment(day(words)) : mDateTime::GetCurrentDateTime();
}

} // namespace textfunctions
