#include "ui/listsort.h"

#include "core/text.h"

#include <QDateTime>
#include <algorithm>
#include <array>

namespace {

// Comparing by the rules of the language is slow. So each letter gets its rank in the alphabet once, and only
// texts that differ in nothing but accents, or hold rarer characters, are compared by the rules.
class Alphabet {
public:
    Alphabet()
    {
        std::vector<QString> letters;
        for (char16_t c = u' '; c <= u'~'; ++c) {
            const bool counts = compareText(u"a"_s + c, u"a"_s) != 0;
            if (counts)
                letters.push_back(QString(c));
        }
        std::sort(letters.begin(), letters.end(), [](auto &a, auto &b) { return compareText(a, b) < 0; });
        uchar rank = 1;
        for (size_t i = 0; i < letters.size(); ++i) {
            rank += i > 0 && compareText(letters[i - 1], letters[i]) != 0;
            m_ranks[letters[i][0].unicode()] = rank;
        }
        for (char16_t c = 0xC0; c < m_ranks.size(); ++c) {
            const QString parts = QChar(c).decomposition();
            if (QChar(c).decompositionTag() == QChar::Canonical && parts[0] <= u'z')
                m_ranks[c] = m_ranks[parts[0].unicode()];
        }
    }

    uchar rank(QChar c) const { return c.unicode() < m_ranks.size() ? m_ranks[c.unicode()] : 0; }

private:
    std::array<uchar, 0x180> m_ranks{}; // 0: to be compared by the rules
};

struct Entry {
    std::array<quint64, 2> head{}; // of a text: the ranks of its first letters
    int row = 0;
    bool ranked = true;
};

constexpr qsizetype headLetters = 16;

Entry entryOf(const QString &text, int row, const Alphabet &alphabet)
{
    Entry entry{{}, row};
    for (qsizetype i = 0; i < text.size(); ++i) {
        const quint64 rank = alphabet.rank(text[i]);
        if (i < headLetters)
            entry.head[i / 8] |= rank << (7 - i % 8) * 8;
        entry.ranked &= rank > 0;
    }
    return entry;
}

// For two texts with the same head.
int compareRest(const QString &a, const QString &b, const Alphabet &alphabet)
{
    if (a == b)
        return 0;
    const qsizetype common = std::min(a.size(), b.size());
    for (qsizetype i = headLetters; i < common; ++i) {
        const int difference = alphabet.rank(a[i]) - alphabet.rank(b[i]);
        if (difference != 0)
            return difference;
    }
    return a.size() != b.size() ? (a.size() < b.size() ? -1 : 1) : compareText(a, b);
}

double numberOf(const QVariant &value)
{
    switch (value.typeId()) {
    case QMetaType::QDate:
        return double(value.toDate().toJulianDay());
    case QMetaType::QDateTime:
        return double(value.toDateTime().toMSecsSinceEpoch());
    case QMetaType::QTime:
        return value.toTime().msecsSinceStartOfDay();
    default:
        return value.toDouble();
    }
}

template <typename Compare>
std::vector<int> ordered(std::vector<Entry> &entries, int direction, Compare compare)
{
    std::sort(entries.begin(), entries.end(), [&](const Entry &a, const Entry &b) {
        const int result = compare(a, b);
        return result != 0 ? result * direction < 0 : a.row < b.row;
    });
    std::vector<int> order;
    order.reserve(entries.size());
    for (const Entry &entry : entries)
        order.push_back(entry.row);
    return order;
}

} // namespace

std::vector<int> sortedOrder(const ListRows &rows, int column, int direction)
{
    const int count = rows.size();
    std::vector<Entry> entries(count);
    std::vector<QString> texts(count);
    std::vector<double> numbers; // once there is a value; what has none comes first
    for (int row = 0; row < count; ++row) {
        const Cell cell = rows.cell(row, column);
        const bool hasText = cell.value.typeId() == QMetaType::QString;
        if ((cell.value.isValid() && !hasText) || cell.check) {
            numbers.resize(count, -std::numeric_limits<double>::infinity());
            numbers[row] = cell.check ? *cell.check : numberOf(cell.value);
        }
        texts[row] = hasText ? cell.value.toString() : cell.plainText();
        entries[row].row = row;
    }
    if (!numbers.empty())
        return ordered(entries, direction, [&](const Entry &a, const Entry &b) {
            const double left = numbers[a.row], right = numbers[b.row];
            return left < right ? -1 : int(left > right);
        });
    static const Alphabet alphabet;
    for (Entry &entry : entries)
        entry = entryOf(texts[entry.row], entry.row, alphabet);
    return ordered(entries, direction, [&](const Entry &a, const Entry &b) {
        if (!a.ranked || !b.ranked)
            return compareText(texts[a.row], texts[b.row]);
        return a.head != b.head ? (a.head < b.head ? -1 : 1)
                                : compareRest(texts[a.row], texts[b.row], alphabet);
    });
}
