#include "business/trips/reisetexte.h"

#include <gtest/gtest.h>

using namespace mLookupAndFormat;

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
