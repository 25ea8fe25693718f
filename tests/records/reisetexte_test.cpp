#include "records/kilometer.h"
#include "records/reisetexte.h"

#include <gtest/gtest.h>

using namespace mLookupAndFormat;

TEST(KilometreShares, AddUpToTheWhole)
{
    const struct {
        double total;
        Kilometer kilometres, shares;
    } cases[] = {
        {3, {1, 1, 1}, {3333, 3333, 3334}},
        {3, {2, 1, 0}, {6667, 3333, 0}},
        {3, {1, 0, 2}, {3333, 0, 6667}},
        {20, {0, 5, 0}, {0, 10000, 0}},
        {40, {10, 0, 0}, {2500, 0, 0}},
        {28, {0, 0, 7}, {0, 0, 2500}},
        {0, {1, 1, 1}, {}}, // not infinite
    };
    for (const auto &c : cases)
        EXPECT_EQ(KilometerGetAnteil(c.total, c.kilometres), c.shares) << c.total;
}

TEST(TripTexts, NameAbsencesAsGermanyCountsThem)
{
    const QDate before(2013, 12, 31), after(2014, 1, 1);
    EXPECT_EQ(LookupAbwesenheitName(2, before, Country::Germany), u"8-14h");
    EXPECT_EQ(LookupAbwesenheitName(2, after, Country::Germany), u"8-24h");
    EXPECT_EQ(LookupAbwesenheitName(2, {}, Country::Germany), u"8-24h");
    EXPECT_EQ(LookupAbwesenheitName(0, before, Country::Germany), u"bis 8h");
    EXPECT_EQ(LookupAbwesenheitName(5, after, Country::Austria), QString());
    EXPECT_EQ(ReiseUebernachtungArtString(2) + ReiseUebernachtungArtString(3), u"Kombiniertkeine");
}
