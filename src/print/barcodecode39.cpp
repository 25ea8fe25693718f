#include "print/barcodekinds.h"

// A sign has five bars and four spaces between them. Rows of ten signs have the same wide space; in each row
// the wide bars run through the same ten patterns.
static QByteArray code39Modules(QChar sign)
{
    static const QString rows[] = {u"1234567890"_s, u"ABCDEFGHIJ"_s, u"KLMNOPQRST"_s, u"UVWXYZ-. *"_s};
    static const char *const wideSpaces[] = {"0100", "0010", "0001", "1000"};
    static const char *const wideBars[] = {"10001", "01001", "11000", "00101", "10100",
                                           "01100", "00011", "10010", "01010", "00110"};
    static const QString special = u"$/+%"_s; // three wide spaces, no wide bar
    static const char *const spacesOfSpecial[] = {"1110", "1101", "1011", "0111"};

    const char *bars = "00000", *spaces = nullptr;
    if (const qsizetype place = special.indexOf(sign); place >= 0)
        spaces = spacesOfSpecial[place];
    for (int row = 0; row < 4; ++row) {
        if (const qsizetype place = rows[row].indexOf(sign); place >= 0) {
            bars = wideBars[place];
            spaces = wideSpaces[row];
        }
    }
    if (!spaces)
        return {};
    QByteArray modules;
    for (int i = 0; i < 5; ++i) {
        modules += bars[i] == '1' ? "11" : "1";
        modules += i < 4 && spaces[i] == '1' ? "00" : "0"; // the last one parts the signs
    }
    return modules;
}

// Other characters take two signs: a letter, and before it the mark that says from which group it comes.
static QString code39Pair(QChar character)
{
    static const struct {
        char16_t first, last, mark, letter;
    } groups[] = {
        {0, 0, u'%', u'U'},       {1, 26, u'$', u'A'},      {27, 31, u'%', u'A'},
        {u'!', u',', u'/', u'A'}, {u':', u':', u'/', u'Z'}, {u';', u'?', u'%', u'F'},
        {u'@', u'@', u'%', u'V'}, {u'[', u'_', u'%', u'K'}, {u'`', u'`', u'%', u'W'},
        {u'a', u'z', u'+', u'A'}, {u'{', 127, u'%', u'P'},
    };
    for (const auto &[first, last, mark, letter] : groups)
        if (character >= first && character <= last)
            return QString(mark) + QChar(letter + character.unicode() - first);
    return {};
}

BarcodeSigns code39Signs(const QString &text)
{
    const Barcode::Sign edge{code39Modules(u'*')};
    QList<Barcode::Sign> signs{edge};
    for (const QChar character : text) {
        if (character == u'*') // only starts and stops a code
            continue;
        const QString encoded = code39Modules(character).isEmpty() ? code39Pair(character) : character;
        if (encoded.isEmpty())
            return {};
        for (const QChar sign : encoded)
            signs.push_back({code39Modules(sign), sign});
    }
    return signs << edge;
}
