#include "database/like.h"

#include <QChar>
#include <sqlite3.h>

using Utf8 = const unsigned char *;

// The next character without its case. A text ends with a 0, which stops an incomplete character too.
static char32_t takeFolded(Utf8 &place)
{
    char32_t character = *place++;
    if (character < 0x80)
        return character >= 'A' && character <= 'Z' ? character + ('a' - 'A') : character;
    int more = character >= 0xF0 ? 3 : character >= 0xE0 ? 2 : 1;
    character &= 0x3F >> more;
    for (; more > 0 && (*place & 0xC0) == 0x80; --more)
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

int installLike(sqlite3 *database)
{
    const auto like = [](sqlite3_context *context, int, sqlite3_value **values) {
        const Utf8 pattern = sqlite3_value_text(values[0]);
        const Utf8 text = sqlite3_value_text(values[1]);
        if (pattern && text)
            sqlite3_result_int(context, isLike(pattern, text));
    };
    return sqlite3_create_function_v2(database, "like", 2, SQLITE_UTF8 | SQLITE_DETERMINISTIC, nullptr, like,
                                      nullptr, nullptr, nullptr);
}
