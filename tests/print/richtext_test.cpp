#include "print/richtext.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// "text" with the letters of its style: b, i, u, the size and the colour, where they differ from the base.
QStringList runsOf(const QString &source, const TextStyle &base = {})
{
    QStringList result;
    for (const auto &[text, style] : readRichText(source, base)) {
        QString marks;
        marks += style.textBold ? u"b"_s : QString();
        marks += style.textItalic ? u"i"_s : QString();
        marks += style.textUnderline ? u"u"_s : QString();
        if (style.textSize != base.textSize)
            marks += QString::number(style.textSize);
        if (style.textColor != base.textColor)
            marks += style.textColor.name();
        if (style.textFont != base.textFont)
            marks += style.textFont;
        result << (marks.isEmpty() ? text : text + u'|' + marks);
    }
    return result;
}

} // namespace

TEST(RichText, HasRunsOfOneStyle)
{
    const QString head = uR"({\rtf1\ansi\deff0{\fonttbl{\f0\fswiss Arial;}{\f1\froman Times New Roman;}}
{\colortbl;\red255\green0\blue0;\red0\green0\blue255;}{\*\generator Any {word} processor;}{\info{\author Ida}}
)"_s;
    const std::pair<QString, QStringList> cases[] = {
        {uR"(\pard Ein {\b fettes\i0} und \ul wichtiges\ulnone  Wort\par})"_s,
         {u"Ein "_s, u"fettes|b"_s, u" und "_s, u"wichtiges|u"_s, u" Wort"_s}},
        {uR"({\b\i a}\plain b\b c\b0 d})"_s, {u"a|bi"_s, u"b"_s, u"c|b"_s, u"d"_s}},
        {uR"(\fs28 groß \fs20 wie sonst \fs16 klein})"_s, {u"groß |14"_s, u"wie sonst "_s, u"klein|8"_s}},
        {uR"(\cf2 blau\cf0  schwarz\cf9  auch})"_s, {u"blau|#0000ff"_s, u" schwarz auch"_s}},
        {uR"(K\'f6ln, \u-10179?\u-8704? 5 \'80 \uc2\u228ae-\uc0\u246 \{\\\}\par
zwei\line drei\par\par})"_s,
         {u"Köln, 😀 5 € ä-ö{\\}\nzwei\ndrei\n"_s}},
    };
    for (const auto &[text, runs] : cases)
        EXPECT_EQ(runsOf(head + text), runs) << text.toStdString();
    TextStyle without;
    without.textFont.clear();
    EXPECT_THAT(runsOf(head + uR"(a\f1 b})"_s, without), ElementsAre(u"a|Arial"_s, u"b|Times New Roman"_s));
}

TEST(RichText, IsPlainWhenItIsDamaged)
{
    const TextStyle bold{.textBold = true};
    EXPECT_THAT(runsOf(u"Kein {RTF}"_s), ElementsAre(u"Kein {RTF}"_s));
    EXPECT_THAT(runsOf(uR"({\rtf1 a{\i b} c)"_s), ElementsAre(u"ab c"_s)) << "its end is missing";
    EXPECT_THAT(runsOf(uR"({\rtf1 a{\i b}\'zz})"_s, bold), ElementsAre(u"ab|b"_s));
    EXPECT_THAT(runsOf(uR"({\rtf1 a\)"_s), ElementsAre(u"a"_s));
}
