#include "core/datetime.h"
#include "outcome.h"

#include <QLocale>
#include <gmock/gmock.h>

TEST(Functions, GiveTheirResults)
{
    cZBCalc calc;
    calc.DefineConstant(u"d"_s, mDateTime::moment(QDate(2010, 3, 5), QTime(14, 7, 9)));
    calc.DefineConstant(u"euro"_s, u"1 €"_s);
    calc.DefineConstant(u"face"_s, u"a😀b"_s); // a character of two places
    const struct {
        QString expression;
        QString result;
    } cases[] = {
        {u"BooleanToText(1 = 1) + BooleanToText(1 = 2)"_s, u"TrueFalse"_s},

        {u"Abs(-2.5)"_s, u"2.5"_s},
        {u"Ceil(1.2) + Floor(-1.2)"_s, u"0"_s},
        {u"Div(7, 2)"_s, u"3"_s},
        {u"Div(-7, 2)"_s, u"-4"_s},
        {u"Div(7, 0) > 1000000"_s, u"True"_s},
        {u"Mod(7, 0)"_s, u"7"_s},
        {u"Mod(-7, 2)"_s, u"-1"_s},
        {u"Mod(7, -2)"_s, u"1"_s},
        {u"Mod(-2147483648, -1)"_s, u"0"_s},
        {u"Mod(99999999999, 10)"_s, u"7"_s}, // kept within 32 bits
        {u"Sign(-0.1) + Sign(0)"_s, u"-1"_s},
        {u"Round(2.5) + Round(-2.5)"_s, u"0"_s},
        {u"Round(1.005 * 100)"_s, u"101"_s},
        {u"Exp(0) + Log(1) + Pow(2, 3)"_s, u"9"_s},
        {u"Random(4, 4)"_s, u"4"_s},
        {u"Hex(255) + Oct(8) + Bin(5) + Hex(-1)"_s, u"FF10101FFFFFFFF"_s},
        {u"Chr(8364) + Chr(-1) + Chr(55296)"_s, u"€"_s},
        {u"NumToText(5) + NumToText(0) + NumToText(-1.5)"_s, u"50-1,5"_s},
        {u"Format(5, \"#.##\") + \" \" + Format(1234.5, \"#,##0.00\")"_s, u"5 1.234,50"_s},
        {u"Format(5.25, \"0.##\") + \" \" + Format(-0.5, \"0.00 km\")"_s, u"5,25 -0,50 km"_s},

        {u"SQLDateTime(d) + \"/\" + SQLDate(d)"_s, u"2010-03-05 14:07:09/2010-03-05"_s},
        {u"DateToText(d) + \" \" + ShortDate(d)"_s, u"05.03.2010 05.03.2010"_s},
        {u"LongDate(d) + \"/\" + MediumDate(d)"_s, u"Freitag, 5. März 2010/5. März 2010"_s},
        {u"TimeToText(d) + \" \" + ShortTime(d) + \" \" + LongTime(d)"_s, u"14:07 14:07 14:07:09"_s},
        {u"Day(d) * 10000 + Month(d) * 100 + Hour(d)"_s, u"50314"_s},
        {u"Year(d) + Minute(d) + Second(d)"_s, u"2026"_s},
        {u"DayOfWeek(d) * 100 + DayOfYear(d)"_s, u"564"_s},
        {u"DayOfWeek(7.3.2010)"_s, u"7"_s},
        {u"WeekOfYear(1.1.2021) * 100 + WeekOfYear(4.1.2021)"_s, u"5301"_s},
        {u"NumToDate(DateToNumber(d)) = d"_s, u"True"_s},
        {u"DateToNumber(2.1.1904)"_s, u"86400"_s},
        {u"SQLDate(Date(31, 2, 2023))"_s, u"2023-03-03"_s}, // as the days run on
        {u"SQLDate(Date(0, 13, 2023))"_s, u"2023-12-31"_s},
        {u"SQLDate(Date(1, 1, 99999999999)) + SQLDate(NumToDate(0 - Exp(99)))"_s, u"9999-12-010001-01-01"_s},
        {u"Hour(Date(5, 3, 2010)) = Hour(GetCurrentDate) OR Minute(GetCurrentDate) = 0"_s, u"True"_s},

        {u"Length(euro) * 10000 + Asc(Right(euro, 1))"_s, u"38364"_s},
        {u"Length(face) + Position(face, \"B\", 1, 1)"_s, u"6"_s},
        {u"Middle(face, 2, 1) + Left(face, 2) + Right(face, 2)"_s, u"😀a😀😀b"_s},
        {u"Left(\"abc\", -1) + Right(\"abc\", 9) + Middle(\"abc\", 0, 2) + Middle(\"abc\", 9, 1)"_s,
         u"abca"_s},
        {u"Left(\"abc\", 0.29 * 100 - 27)"_s, u"ab"_s},
        {u"PatternCount(\"aaaa\", \"aa\")"_s, u"3"_s},
        {u"PatternCount(\"aaaa\", \"\")"_s, u"0"_s},
        {u"Position(\"aaaa\", \"aa\", 1, 2) * 10 + Position(\"aaaa\", \"aa\", 2, 3)"_s, u"20"_s},
        {u"Position(\"abab\", \"\", 1, 1) + Position(\"abab\", \"b\", 1, 0)"_s, u"0"_s},
        {u"Position(\"ababac\", \"ABAC\", 1, 1)"_s, u"3"_s},
        {u"Replace(\"a-b-c\", \"-\", \"\") + ReplaceAll(\"a-b-c\", \"-\", \"+\")"_s, u"ab-ca+b+c"_s},
        {u"ReplaceAll(\"aaa\", \"aa\", \"b\") + ReplaceAll(\"a\", \"\", \"b\")"_s, u"baa"_s},
        {u"CountFields(\"a;b;c\", \";\") + CountFields(\"\", \";\")"_s, u"4"_s},
        {u"NthField(\"a;b;c\", \";\", 1) + NthField(\"a;b;c\", \";\", 3) + NthField(\"a;b\", \";\", 3)"_s,
         u"ac"_s},
        {u"NthField(\"a;b\", \";\", 0) + NthField(\"a;b\", \"\", 1)"_s, u"a;b"_s},
        {u"\"<\" + Trim(\" a \") + LTrim(\" b \") + RTrim(\" c \") + \">\""_s, u"<ab  c>"_s},
        {u"Upper(\"ä\") + Lower(\"Ä\") + Proper(\"bad RAGAZ, rue de l'église\")"_s,
         u"ÄäBad Ragaz, Rue De L'église"_s},
        {u"StrComp(\"a\", \"a\") * 10 + StrComp(\"a\", \"B\")"_s, u"-1"_s},
        {u"StrComp(\"a\", \"A\") = 0"_s, u"False"_s},
        {u"TextToBoolean(\"TRUE\") AND TextToBoolean(\"0.5\")"_s, u"True"_s},
        {u"TextToBoolean(\"JA\") OR TextToBoolean(\"2\") OR TextToBoolean(\"\")"_s, u"False"_s},
        {u"TextToNumber(\"-1.5 km\") + TextToNumber(\"x\")"_s, u"-1.5"_s},
        {u"FTextToNumber(Format(1234.5, \"#.00\"))"_s, u"1234.5"_s},
        {u"FTextToNumber(Format(-12.5, \"#.00+;#.00-\"))"_s, u"-12.5"_s},
        {u"TextToDate(\"5.3.2010\") < TextToDate(\"2010-03-05 14:07:09\")"_s, u"True"_s},
        {u"TextToDate(SQLDateTime(d)) = d"_s, u"True"_s},
        {u"TextToDate(LongDate(d)) = 5.3.2010 AND TextToDate(MediumDate(d)) = 5.3.2010"_s, u"True"_s},
        {u"TextToDate(\"x\") > d"_s, u"True"_s},

        {u"RGBColor(255, 0, -1)"_s, u"#ff0000"_s},
        {u"CMYColor(0, 1, 1)"_s, u"#ff0000"_s},
        {u"HSVColor(0, 1, 1)"_s, u"#ff0000"_s},
        {u"HSVColor(2 / 3, 0.5, 1)"_s, u"#8080ff"_s},
        {u"GetPlatform = 1"_s, u"True"_s},
        {u"CountFields(GetAppVersion, \".\")"_s, u"3"_s},
        {u"GetAppName"_s, u"test_script"_s},
    };
    for (const auto &c : cases)
        EXPECT_EQ(outcome(calc, c.expression), c.result) << c.expression.toStdString();
}
