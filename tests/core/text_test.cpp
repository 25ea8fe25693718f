#include "core/numbers.h"
#include "core/text.h"

#include <QLocale>
#include <cmath>
#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Text, PacksListsByCharacters)
{
    EXPECT_EQ(mString::ArrayToCLOB({u"ab"_s, u""_s, u"xyz"_s}), u"000003000002ab000000000003xyz"_s);
    EXPECT_EQ(mString::ArrayToCLOB({}), QString());
    EXPECT_EQ(mString::ArrayToCLOB({u"Größe"_s}), u"000001000005Größe"_s);
    EXPECT_EQ(mString::ArrayToCLOB({u"😀!"_s}), u"000001000002😀!"_s);
    EXPECT_THROW(mString::ArrayToCLOB({QString(1000000, u'x')}), std::length_error);
    for (const QStringList &list :
         {QStringList(), QStringList{u""_s}, QStringList{u"a\r"_s, u"ß😀€"_s, u"b"_s},
          QStringList{u"😀a"_s.first(1) + u'a', u"😀"_s.last(1) + u'b', u"c"_s}}) // halves are left by cutting
        EXPECT_EQ(mString::CLOBToArray(mString::ArrayToCLOB(list)), list);
    EXPECT_THAT(mString::CLOBToArray(u"000002000001a"), ElementsAre(u"a"_s, u""_s));
    EXPECT_EQ(mString::CLOBToArray(u"1e0009000001a").size(), 999999); // not a billion
}

TEST(Text, SplitsOutsideQuotes)
{
    using mStringUtils::SplitQuoted;
    EXPECT_THAT(SplitQuoted(u"a,\"b,c\",d"_s, u","_s, u'"', true), ElementsAre(u"a"_s, u"b,c"_s, u"d"_s));
    EXPECT_THAT(SplitQuoted(u"a,\"b,c\",d"_s, u","_s, u'"', false),
                ElementsAre(u"a"_s, u"\"b,c\""_s, u"d"_s));
    EXPECT_THAT(SplitQuoted(u"a,\"b,c"_s, u","_s, u'"', true), ElementsAre(u"a"_s, u"b,c"_s));
    EXPECT_THAT(SplitQuoted(u""_s, u","_s, u'"', true), ElementsAre(u""_s));
    EXPECT_EQ(mStringUtils::InStrQuoted(1, u"x'a;b''c';d;", u'\'', u";"), 9);
    EXPECT_EQ(mStringUtils::InStrQuoted(0, u"'a;b", u'\'', u";"), -1);
}

TEST(Text, MasksCleansAndEncodes)
{
    EXPECT_EQ(mString::SeparatString(u"ABCDEF12"_s, u"#### ## ## XXX", u' '), u"ABCD EF 12 XXX"_s);
    EXPECT_EQ(mString::SeparatString(u"ABCD EF12 345"_s, u"#### ## ## XXX", u' '), u"ABCD EF 12 345"_s);
    EXPECT_EQ(mString::SeparatString(u"1234"_s, u"##.##.####", u'.'), u"12.34."_s);
    EXPECT_EQ(mStringUtils::RemoveDoublettes(u"a,,b,,,"_s, u','), u"a,b,"_s);
    EXPECT_EQ(mStringUtils::Remove(u"ab, cb;"_s, u"b;"), u"a, c"_s);
    EXPECT_EQ(mString::DeleteTextQuotes(u"\""_s, u'"'), QString());
    EXPECT_EQ(mString::EncodeString(u"ä€", mString::MacRoman), QByteArray("\x8a\xdb"));
    for (const int encoding : {mString::MacRoman, mString::IsoLatin1})
        EXPECT_EQ(mString::EncodeString(u"a\u0308", encoding), mString::EncodeString(u"ä", encoding));
    EXPECT_EQ(mString::DecodeString("\x8a\xdb", mString::MacRoman), u"ä€"_s);
    EXPECT_EQ(mString::EncodeString(u"ä€„“–ź", mString::IsoLatin1), QByteArray("\xe4\x80\x84\x93\x96?"));
    EXPECT_EQ(mString::DecodeString("\xe4\x80\x84\x93\x96", mString::IsoLatin1), u"ä€„“–"_s);
}

TEST(Numbers, AreFormattedByPattern)
{
    const struct {
        double value;
        QStringView pattern;
        QStringView text;
    } cases[] = {
        {0, u"-#", u"0"},
        {-3, u"-#", u"-3"},
        {0, u"-#;#;", u""},
        {0.5, u"#.00", u",50"},
        {1234567.5, u"###,###,###,###,###.00;-###,###,###,###,###.00;0.00", u"1.234.567,50"},
        {-0.75, u"###,###,###,###,###.00;-###,###,###,###,###.00;0.00", u"-,75"},
        {-0.001, u"###,###,###,###,###.00;-###,###,###,###,###.00;0.00", u"0,00"},
        {-12, u"#.00\\ \\S;#.00\\ \\H;0", u"12,00 H"},
        {1.005, u"0.00", u"1,01"},
        {2.675, u"0.00", u"2,68"},
        {7, u"0000", u"0007"},
        {12345, u"0000", u"12345"},
        {3, u"#.#", u"3"},
        {0.081, u"#.0%", u"8,1%"},
        {-12.5, u"#.00", u"-12,50"},
        {-12.5, u"CHF 0.00", u"CHF -12,50"},
        {-12.5, u"0.00;0.00;", u"12,50"},
        {-0.001, u"0.00", u"0,00"},
        {5.25, u"0.##", u"5,25"},
        {5, u"#,##0.0#", u"5,0"},
        {0.5, u"0.#", u"0,5"},
        {7, u"0#", u"07"},
        {0.1, u"-#.#################", u",1"},
        {0.1 + 0.2 - 0.3, u"-#.#################", u",00000000000000006"},
        {-1e-18, u"-#.#################", u"0"},
        {INFINITY, u"#,##0.00", u"inf"},
        {5, u"0.0##", u"5,0"},
        {-1234.5, u"#.00", u"-1234,50"},
        {-12.5, u"00000.##", u"-00012,5"},
        {-12.5, u"0.000;0.000;", u"12,500"},
    };
    for (const auto &c : cases)
        EXPECT_EQ(formatNumber(c.value, c.pattern), c.text) << c.value << c.pattern.toUtf8().constData();
}

TEST(Numbers, AreReadAsPeopleWriteThem)
{
    const struct {
        QStringView text;
        double german, swiss;
    } cases[] = {{u"12,50", 12.5, 12.5},
                 {u"12.50", 12.5, 12.5},
                 {u"1.250", 1250, 1.25},
                 {u"1,250", 1.25, 1250},
                 {u"12345.678", 12345.678, 12345.678},
                 {u"0.941", .941, .941},
                 {u"0,941", .941, .941},
                 {u"1.250,75", 1250.75, 1250.75},
                 {u"1'250.75", 1250.75, 1250.75},
                 {u"1,250.75", 1250.75, 1250.75},
                 {u"-3", -3, -3},
                 {u"1.250,50-", -1250.5, -1250.5},
                 {u"12,50- EUR", -12.5, -12.5},
                 {u"- 12,50", -12.5, -12.5},
                 {u"12,50 -", -12.5, -12.5},
                 {u"12,50\u2013", -12.5, -12.5},
                 {u"12.-", 12, 12},
                 {u"-1,2E+05", -120000, -120000},
                 {u"3 Einheiten", 3, 3},
                 {u"9 l/100km", 9, 9},
                 {u"1.234.567", 1234567, 1234567},
                 {u"1.250.75", 1250.75, 1250.75},
                 {u"1\u2019234\u2019567", 1234567, 1234567},
                 {u"1 234,5", 1234.5, 1234.5},
                 {u" 7 km, netto", 7, 7},
                 {u"12.", 12, 12},
                 {u",5", .5, .5}};
    const QLocale before;
    for (const auto country : {QLocale::Germany, QLocale::Austria, QLocale::Switzerland}) {
        QLocale::setDefault(QLocale(QLocale::German, country));
        for (const auto &c : cases)
            EXPECT_EQ(readNumber(c.text), country == QLocale::Switzerland ? c.swiss : c.german)
                << c.text.toUtf8().constData() << ' ' << QLocale().name().toStdString();
    }
    QLocale::setDefault(before);
    for (const QStringView text : {u"abc", u"", u"1e999", u"08:30", u"5-7 km", u"12 vom 3. Mai", u"1.5.2027",
                                   u"12'50", u"2026 125", u"1O,50", u"1O", u"12,O5"})
        EXPECT_FALSE(readNumber(text)) << text.toUtf8().constData();
    EXPECT_EQ(mString::iVal(u"12.6abc"), 13);
    EXPECT_EQ(mString::Val(u"-1.5e+"), -1.5);
    EXPECT_GT(mString::Val(QString(3'000'000, u'9')), 1e300); // in no time
    EXPECT_EQ(roundHalfUp(1e15), 1e15);
    EXPECT_EQ(mDouble::DblToInt(-2.5), -3);
    EXPECT_EQ(mDouble::DblToInt(1e12), 2147483647);
    EXPECT_EQ(mString::ConvertBinStrToDouble(mDouble::ConvertDoubleToBinStr(-0.1)), -0.1);
    EXPECT_TRUE(mString::ConvertStringToBool(u"wahr"));
    EXPECT_FALSE(mString::ConvertStringToBool(u"01"));
}
