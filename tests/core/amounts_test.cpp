#include "core/amounts.h"
#include "core/userpreferences.h"

#include <QLocale>
#include <gtest/gtest.h>

using namespace mLookupAndFormat;

TEST(Amounts, ShowTheirSignAsTheUserWants)
{
    const struct {
        double amount;
        QString texts[5]; // by format, the last for any other number
    } cases[] = {
        {1234.5, {u"1,234.50S"_s, u"1,234.50+"_s, u"1,234.50"_s, u"1,234.50 S"_s, u"1234.50"_s}},
        {-1234.5, {u"1,234.50H"_s, u"1,234.50-"_s, u"-1,234.50"_s, u"1,234.50 H"_s, u"-1234.50"_s}},
        {0.5, {u".50S"_s, u".50+"_s, u".50"_s, u".50 S"_s, u".50"_s}},
        {0, {u"0.00   "_s, u"0.00   "_s, u"0.00"_s, u"0.00    "_s, u".00"_s}},
    };
    const QLocale before;
    QLocale::setDefault(QLocale(QLocale::English, QLocale::UnitedStates));
    for (const auto &c : cases) {
        for (int format = 0; format < 5; ++format)
            EXPECT_EQ(FormatBetrag(c.amount, format), c.texts[format]);
    }
    EXPECT_EQ(FormatBetrag(0, SollHaben, true), QString());
    EXPECT_EQ(FormatBetragGanzzahl(-1234.4, ZeichenVorn), u"-1,234");
    EXPECT_EQ(FormatBetragGanzzahl(1234.5, -1), u"1235");
    EXPECT_EQ(FormatBetragGanzzahl(0, ZeichenVorn), u"0  ");
    EXPECT_EQ(FormatBetragGanzzahl(0, ZeichenVorn, true), QString());

    userPref().clear();
    EXPECT_EQ(FormatBetrag(-12.3), u"12.30 H");
    pListUser()->SetInteger(u"BetragsFormat"_s, ZeichenVorn);
    EXPECT_EQ(FormatBetrag(-12.3), u"-12.30");
    userPref().clear();
    QLocale::setDefault(before);

    EXPECT_EQ(DezimalFormatString(-2, false), u"###,###;-###,###;0");
    EXPECT_EQ(DezimalFormatString(12, true), u"###,###.00000000;-###,###.00000000;");
    EXPECT_EQ(FormatProzentPositiv(0.04, 0), u"0");
    EXPECT_EQ(FormatProzentPositiv(-7.7, 1), u"7,7");
}
