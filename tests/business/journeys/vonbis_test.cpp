#include "business/journeys/vonbis.h"

#include "core/datetime.h"

#include <gtest/gtest.h>

using mDateTime::moment;

TEST(VonBis, TheOtherDayFollows)
{
    using Days = VonBis<QDate>;
    const auto march = [](int day) { return day ? QDate(2026, 3, day) : QDate(); };
    const struct {
        int from, to;
        Days::Feld entered;
        int thenFrom, thenTo;
    } cases[] = {
        {10, 0, Days::Von, 10, 10}, {12, 11, Days::Von, 12, 12}, {9, 11, Days::Von, 9, 11},
        {10, 8, Days::Bis, 8, 8},   {0, 11, Days::Von, 11, 11},  {11, 0, Days::Bis, 11, 11},
        {0, 0, Days::Von, 0, 0},
    };
    for (const auto &c : cases) {
        EXPECT_EQ(passend(Days{march(c.from), march(c.to)}, c.entered),
                  (Days{march(c.thenFrom), march(c.thenTo)}))
            << c.from << ' ' << c.to;
    }
}

TEST(VonBis, TheOtherTimeFollowsWithinADay)
{
    using Times = VonBis<QTime>;
    const auto at = [](int hour) { return hour < 0 ? QTime() : QTime(hour, 0); };
    const struct {
        int from, to;
        Times::Feld entered;
        bool oneDay;
        int thenFrom, thenTo;
    } cases[] = {
        {14, 9, Times::Bis, true, 9, 9},    {16, 15, Times::Von, true, 16, 16},
        {22, 6, Times::Von, false, 22, 6},  {8, 8, Times::Bis, true, 8, 8},
        {8, -1, Times::Von, true, 8, 0},    {-1, 17, Times::Von, true, -1, -1},
        {-1, 17, Times::Bis, false, 0, 17}, {8, -1, Times::Bis, true, -1, -1},
    };
    for (const auto &c : cases) {
        EXPECT_EQ(passend(Times{at(c.from), at(c.to)}, c.entered, c.oneDay),
                  (Times{at(c.thenFrom), at(c.thenTo)}))
            << c.from << ' ' << c.to;
    }
}

TEST(VonBis, ReadingsAgreeWithTheKilometres)
{
    using Km = Kilometerangaben;
    const Km start{12000, 12010, 10};
    EXPECT_EQ(start.mitAbfahrt(11990), (Km{11990, 12010, 20}));
    EXPECT_EQ(start.mitAbfahrt(12990), (Km{12990, 12010, 0})); // a slip that can be mended
    EXPECT_EQ(start.mitAnkunft(12350), (Km{12000, 12350, 350}));
    EXPECT_EQ(start.mitAnkunft(12000), (Km{12000, 0, 0}));
    EXPECT_EQ(start.mitAnkunft(0), (Km{12000, 0, 0}));
    EXPECT_EQ(start.mitGefahren(80), (Km{12000, 12080, 80}));
    EXPECT_EQ(start.mitGefahren(0), (Km{12000, 12010, 0}));
}

TEST(VonBis, TheNextDayNeverStartsAfterItEnds)
{
    const auto at = [](int day, int hour) { return moment(QDate(2026, 3, day), QTime(hour, 15)); };
    using Span = VonBis<QDateTime>;
    EXPECT_EQ(amNaechstenTag({at(10, 8), at(10, 17)}), (Span{at(11, 8), at(11, 17)}));
    EXPECT_EQ(amNaechstenTag({at(10, 22), at(11, 1)}), (Span{at(12, 22), at(12, 22)}));
}
