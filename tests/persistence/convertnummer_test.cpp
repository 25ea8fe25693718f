#include "persistence/convertnummer.h"

#include <gtest/gtest.h>

TEST(Numbers, AreAGroupAndTheDigitsAtTheEnd)
{
    const struct {
        QString text, gruppe;
        int gruppeNr;
        QString joined;
    } cases[] = {
        {u"RE-2017-0042"_s, u"RE-2017-"_s, 42, u"RE-2017-42"_s},
        {u"123"_s, {}, 123, u"123"_s},
        {u"ABC"_s, u"ABC"_s, 0, u"ABC0"_s},
        {{}, {}, 0, u"0"_s},
        {u"R-000"_s, u"R-"_s, 0, u"R-0"_s},
        {u"12a5"_s, u"12a"_s, 5, u"12a5"_s},
        {u"A2147483647"_s, u"A"_s, 2147483647, u"A2147483647"_s},
        {u"A2147483648"_s, u"A2147483648"_s, 0, u"A21474836480"_s},
        {u"A٣"_s, u"A٣"_s, 0, u"A٣0"_s},
    };
    for (const auto &c : cases) {
        const cConvertNummer number = cConvertNummer::Split(c.text);
        EXPECT_EQ(number.gruppe, c.gruppe) << qPrintable(c.text);
        EXPECT_EQ(number.gruppeNr, c.gruppeNr) << qPrintable(c.text);
        EXPECT_EQ(number.Join(), c.joined);
    }
}
