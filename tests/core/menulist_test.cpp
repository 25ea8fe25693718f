#include "core/menulist.h"

#include <gtest/gtest.h>
#include <stdexcept>

TEST(MenuList, KeepsNamesAndTagsTogether)
{
    cMenuList rows;
    EXPECT_EQ(rows.Name4Tag(u"1", u"fehlt"_s), u"fehlt"_s);
    EXPECT_TRUE(rows.CreateDictionary().isEmpty());
    rows.AddRow(u"Privat"_s, 1);
    rows.AddSeparator();
    rows.AddRow(u"Dienstlich"_s, u"x"_s);
    rows.InsertRow(0, u"Alle"_s);
    rows.InsertRow(4, u"Arbeitsweg"_s, u"X"_s);
    EXPECT_EQ(rows, cMenuList({u"Alle"_s, u"Privat"_s, u"-"_s, u"Dienstlich"_s, u"Arbeitsweg"_s},
                              {{}, u"1"_s, {}, u"x"_s, u"X"_s}));
    EXPECT_TRUE(rows[2].isSeparator());
    EXPECT_EQ(rows.Name4Tag(u"X"), u"Dienstlich"_s);
    EXPECT_EQ(rows.CreateDictionary().text(u"x"_s), u"Arbeitsweg"_s);
    EXPECT_EQ(rows.CreateDictionary().text(u""_s), u"-"_s);

    const cMenuList before = rows;
    EXPECT_THROW(rows.InsertRow(6, u"zu weit"_s), std::out_of_range);
    EXPECT_THROW(rows.DeleteRow(-1), std::out_of_range);
    EXPECT_THROW(rows[5].name = u"zu weit"_s, std::out_of_range);
    EXPECT_EQ(rows, before);
    rows.DeleteRow(0);
    EXPECT_EQ(rows[0].name, u"Privat"_s);

    EXPECT_EQ(cMenuList({u"CHF"_s, u"EUR"_s})[1], (MenuRow{u"EUR"_s}));
    EXPECT_TRUE(cMenuList({u"CHF"_s, u"EUR"_s}, {u"1"_s}).isEmpty());
}
