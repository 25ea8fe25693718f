#include "print/textlayout.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

const Resolution inch72{72}; // a point is a dot

QStringList textsOf(const cQJDrawText &text)
{
    QStringList result;
    for (const TextLine &line : text.lines) {
        QString whole;
        for (const TextPiece &piece : line.pieces)
            whole += piece.text;
        result << whole;
    }
    return result;
}

int widthOf(const QString &text, const TextStyle &style = {})
{
    return int(std::ceil(TextMeasure(style, inch72).StringWidth(text)));
}

// As many lines as that, each 10 dots high.
cQJDrawText linesOf(int count)
{
    cQJDrawText text;
    for (int i = 0; i < count; ++i)
        text.lines.append({{{{QString::number(i), {}}}}, 5, 8, 10});
    return text;
}

} // namespace

TEST(TextMeasure, IsInProportionToTheSize)
{
    const QString text = u"AVATAR To 1'234.50"_s;
    const TextStyle style;
    const double width = TextMeasure(style, 1000).StringWidth(text);
    for (const double size : {6.5, 29.17, 41.67, 125.0})
        EXPECT_NEAR(TextMeasure(style, size).StringWidth(text), width * size / 1000, 0.001) << size;
}

TEST(TextMeasure, TakesTheSecondFontWhereTheFirstIsMissing)
{
    const auto width = [](const QString &font, const QString &other = u"Arial"_s) {
        return TextMeasure({.textFont = font, .textFontPDF = other}, 100).StringWidth(u"Wil 1"_s);
    };
    EXPECT_EQ(width(u"Arial"_s), width(u"Liberation Sans"_s));
    EXPECT_EQ(width(u"Courier New"_s), width(u"Liberation Mono"_s));
    EXPECT_EQ(width(u"Courier New"_s, u"Liberation Serif"_s), width(u"Liberation Mono"_s));
    EXPECT_EQ(width(u"Keine Schrift"_s, u"Times New Roman"_s), width(u"Liberation Serif"_s));
    EXPECT_EQ(width(u"Keine Schrift"_s, u"Auch keine"_s), width(u"Arial"_s));
    for (const QString &other : {u"Liberation-Serif"_s, u"LiberationSerif"_s, u"Liberation Serif 55"_s})
        EXPECT_EQ(width(other, other), width(u"Liberation Serif"_s));
}

TEST(TextLayout, BreaksBehindBlanksAndHyphens)
{
    const struct {
        QString text, widest; // the width of this one is given
        QStringList lines;
    } cases[] = {
        {u" Reise nach Wil "_s, u" Reise nach Wil "_s, {u" Reise nach Wil "_s}},
        {u"Reise nach Wil"_s, u"Reise nach "_s, {u"Reise nach"_s, u"Wil"_s}},
        {u"Reise  nach Wil"_s, u"Reise "_s, {u"Reise"_s, u"nach"_s, u"Wil"_s}},
        {u"Reise-kosten"_s, u"kosten"_s, {u"Reise-"_s, u"kosten"_s}},
        {u"am Donaudampfschiff an"_s, u"am Donaud"_s, {u"am Donaud"_s, u"ampfschiff"_s, u"an"_s}},
        {u"a\r\rb\r\nc\nd"_s, u"Reise"_s, {u"a"_s, u""_s, u"b"_s, u"c"_s, u"d"_s}},
        {u"Kunde\tWil\a"_s, u"Kunde Wil"_s, {u"Kunde\u00a0Wil"_s}},
        {u"🚆🚆🚆"_s, u"🚆"_s, {u"🚆"_s, u"🚆"_s, u"🚆"_s}},
        {u"WWW"_s, u"i"_s, {u"W"_s, u"W"_s, u"W"_s}},
        {u""_s, u"Reise"_s, {u""_s}},
    };
    for (const auto &[text, widest, lines] : cases) {
        cQJDrawText layout;
        EXPECT_TRUE(layout.SplitLines(text, widthOf(widest), {}, inch72));
        EXPECT_EQ(textsOf(layout), lines) << text.toStdString();
    }
}

TEST(TextLayout, SpacesLinesButNotASingleOne)
{
    const int height = int(TextMeasure({}, inch72).TextHeight());
    const TextStyle style{.textLineSpacing = 2};
    cQJDrawText one, two;
    one.SplitLines(u"Reise"_s, 500, style, inch72);
    EXPECT_EQ(one.preferedHoehe(), height);
    two.SplitLines(u"Reise\rZug"_s, 500, style, inch72);
    EXPECT_EQ(two.preferedHoehe(), 2 * int((TextMeasure({}, inch72).TextHeight() + 1) * 2));
}

TEST(TextLayout, StopsAtALimit)
{
    const int height = int(TextMeasure({}, inch72).TextHeight() + 1);
    for (const auto &[limit, lines] :
         {std::pair(0, 3), {2 * height, 2}, {3 * height - 1, 3}, {3 * height - 2, 2}}) {
        cQJDrawText text;
        EXPECT_EQ(text.SplitLines(u"a\rb\rc"_s, 100, {}, inch72, limit), lines == 3) << limit;
        EXPECT_EQ(text.lines.size(), lines) << limit;
    }
}

TEST(TextLayout, MixesStylesInALine)
{
    const TextStyle plain, large{.textSize = 20, .textBold = true};
    cQJDrawText text;
    text.SplitLines({{u"von "_s, plain}, {u"Wil "_s, large}, {u"nach Genf"_s, plain}},
                    widthOf(u"von "_s) + widthOf(u"Wil "_s, large), inch72);
    ASSERT_EQ(textsOf(text), (QStringList{u"von Wil"_s, u"nach Genf"_s}));
    const TextLine &first = text.lines[0];
    EXPECT_NEAR(first.pieces[1].left, TextMeasure(plain, inch72).StringWidth(u"von "_s), 0.01);
    EXPECT_NEAR(first.ascent, TextMeasure(large, inch72).TextAscent(), 0.01); // one baseline
}

TEST(TextLayout, SetsCharactersIntoCells)
{
    const auto starts = [](int width, int alignment) {
        cQJDrawText text;
        text.SplitCells(u"CH5"_s, width, 20, {.textAlignment = alignment}, inch72);
        QStringList result;
        for (const TextPiece &piece : text.lines[0].pieces)
            result << piece.text + QString::number(std::round(piece.left));
        return result;
    };
    const int digit = widthOf(u"5"_s);
    EXPECT_EQ(starts(40 + digit, TextStyle::Left), (QStringList{u"C0"_s, u"H20"_s, u"540"_s}));
    EXPECT_EQ(starts(39, TextStyle::Left), (QStringList{u"C0"_s}));
    EXPECT_EQ(starts(60, TextStyle::Right), (QStringList{u"554"_s, u"H33"_s, u"C13"_s}));
}

TEST(TextLayout, KnowsItsParagraphs)
{
    cQJDrawText text = linesOf(6);
    const double widths[] = {100, 50, 90, 71, 0, 60};
    for (int i = 0; i < 6; ++i)
        text.lines[i].width = widths[i];
    QList<qsizetype> ends, beginnings;
    for (int i = -1; i < 7; ++i) {
        if (text.AbsatzEnde(i))
            ends << i;
        if (text.AbsatzAnfang(i))
            beginnings << i;
    }
    EXPECT_THAT(ends, ElementsAre(3, 4));
    EXPECT_THAT(beginnings, ElementsAre(0, 4, 5));
    EXPECT_EQ(text.toString(35), u"text=\"0...\" Zeilen(MaxAZeilen):6(3) ausH:35 maxH:35 prefH:60");
    EXPECT_EQ(cQJDrawText().toString(0), u" Zeilen(MaxAZeilen):0(0) ausH:0 maxH:0 prefH:0");
}

// A single last line never goes alone, and never stays behind.
TEST(TextLayout, IsDividedAtAHeight)
{
    const struct {
        int lines, height, stay;
    } cases[] = {{5, 50, 5}, {5, 49, 3}, {5, 30, 3}, {5, 9, 5}, {3, 20, 1}, {2, 10, 2}, {1, 5, 1}};
    for (const auto &[lines, height, stay] : cases) {
        cQJDrawText text = linesOf(lines);
        const QStringList all = textsOf(text);
        const cQJDrawText rest = text.Teile(height);
        EXPECT_EQ(text.lines.size(), stay) << lines << " lines, height " << height;
        EXPECT_EQ(textsOf(text) + textsOf(rest), all);
    }
    EXPECT_EQ(linesOf(3).minimumHoehe(), 20);
    EXPECT_EQ(linesOf(1).minimumHoehe(), 10);
    EXPECT_EQ(cQJDrawText().minimumHoehe(), 0);
}
