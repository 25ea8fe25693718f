#include "database/searching.h"

#include "core/text.h"

#include <QRegularExpression>
#include <algorithm>
#include <span>
#include <sqlite3.h>

using Utf8 = const unsigned char *;

// The next character without its case. An incomplete one stops at the end of its text, or at the 0 behind it.
static char32_t takeFolded(Utf8 &place, Utf8 end = nullptr)
{
    char32_t character = *place++;
    if (character < 0x80)
        return character >= 'A' && character <= 'Z' ? character + ('a' - 'A') : character;
    int more = character >= 0xF0 ? 3 : character >= 0xE0 ? 2 : 1;
    character &= 0x3F >> more;
    for (; more > 0 && place != end && (*place & 0xC0) == 0x80; --more)
        character = character << 6 | (*place++ & 0x3F);
    return QChar::toCaseFolded(character);
}

// Most places of a text show with one byte that the pattern can't begin there.
static bool mayBegin(unsigned char pattern, unsigned char text)
{
    return pattern == '_' || (pattern < 0x80 ? (pattern | 0x20) == (text | 0x20) : text >= 0x80);
}

static bool isLike(Utf8 pattern, Utf8 text)
{
    // Behind the last "%", and the text from which the rest is to be tried next.
    Utf8 rest = nullptr;
    Utf8 next = nullptr;
    while (*text) {
        if (*pattern == '%') {
            rest = ++pattern;
            next = text;
            continue;
        }
        Utf8 behindPattern = pattern;
        Utf8 behindText = text;
        const char32_t character = takeFolded(behindText);
        if (*pattern && (takeFolded(behindPattern) == character || *pattern == '_')) {
            pattern = behindPattern;
            text = behindText;
        } else if (rest) {
            takeFolded(next);
            while (*next && !mayBegin(*rest, *next))
                ++next;
            text = next;
            pattern = rest;
        } else {
            return false;
        }
    }
    while (*pattern == '%')
        ++pattern;
    return !*pattern;
}

// What the next character is sorted as: its letter without accents.
static char32_t takeSorted(Utf8 &place, Utf8 end)
{
    const char32_t character = takeFolded(place, end);
    if (character < 0x80 || character > 0xFFFF)
        return character;
    const QString parts = character == U'ß' ? u"s"_s : QChar(char16_t(character)).decomposition();
    return parts.isEmpty() ? character : parts.front().unicode();
}

static int compareGerman(std::span<const unsigned char> one, std::span<const unsigned char> other)
{
    if (std::ranges::equal(one, other)) // as most are, in a column that is sorted by
        return 0;
    const Utf8 oneEnd = one.data() + one.size(), otherEnd = other.data() + other.size();
    auto [left, right] = std::mismatch(one.data(), oneEnd, other.data(), otherEnd);
    while (left != one.data() && left != oneEnd && (*left & 0xC0) == 0x80)
        --left, --right;
    while (left != oneEnd && right != otherEnd) {
        const char32_t leftLetter = takeSorted(left, oneEnd), rightLetter = takeSorted(right, otherEnd);
        if (leftLetter != rightLetter)
            return leftLetter < rightLetter ? -1 : 1;
    }
    return int(left != oneEnd) - int(right != otherEnd);
}

int installSearching(sqlite3 *database)
{
    const auto like = [](sqlite3_context *context, int, sqlite3_value **values) {
        const Utf8 pattern = sqlite3_value_text(values[0]);
        const Utf8 text = sqlite3_value_text(values[1]);
        if (pattern && text)
            sqlite3_result_int(context, isLike(pattern, text));
    };
    const auto german = [](void *, int size, const void *one, int otherSize, const void *other) {
        return compareGerman({Utf8(one), size_t(size)}, {Utf8(other), size_t(otherSize)});
    };
    sqlite3_create_collation(database, "GERMAN", SQLITE_UTF8, nullptr, german);
    return sqlite3_create_function_v2(database, "like", 2, SQLITE_UTF8 | SQLITE_DETERMINISTIC, nullptr, like,
                                      nullptr, nullptr, nullptr);
}

static QString plainLetters(const QString &expression)
{
    constexpr struct {
        const char16_t *letters;
        char16_t plain;
    } all[] = {{u"äàÄÀ", 'a'}, {u"éèÉÈ", 'e'}, {u"öÖ", 'o'}, {u"üÜ", 'u'}, {u"ß", 's'}};
    QString result = expression;
    for (const auto &[letters, plain] : all) {
        for (const QChar letter : QStringView(letters))
            result = u"REPLACE(%1, '%2', '%3')"_s.arg(result, letter, QChar(plain));
    }
    return result;
}

QString withPlainLetters(QString sql)
{
    // A column, or a value that is bound, beside what the server doesn't know.
    static const QRegularExpression equal(u"([\\w.]+) = (\\?\\d*) COLLATE GERMAN"_s);
    static const QRegularExpression sorted(u"([\\w.]+) COLLATE GERMAN"_s);
    static const QRegularExpression like(u"([\\w.]+) (NOT )?LIKE (\\?\\d*)"_s);
    const auto replace = [&](const QRegularExpression &found, auto replacement) {
        for (auto match = found.match(sql); match.hasMatch();) {
            const QString text = replacement(match);
            sql.replace(match.capturedStart(), match.capturedLength(), text);
            match = found.match(sql, match.capturedStart() + text.size());
        }
    };
    replace(equal, [](const auto &match) {
        return plainLetters(match.captured(1)) + u" = "_s + plainLetters(match.captured(2)) +
               u" COLLATE NOCASE"_s;
    });
    replace(sorted, [](const auto &match) { return plainLetters(match.captured(1)) + u" COLLATE NOCASE"_s; });
    replace(like, [](const auto &match) {
        return plainLetters(match.captured(1)) + u' ' + match.captured(2) + u"LIKE "_s +
               plainLetters(match.captured(3));
    });
    return sql;
}
