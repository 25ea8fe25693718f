/*
 * Checks the date arithmetic behind periods: single business years, the list of years from a first
 * one onwards, and Period, which holds a choice and gets its days from resolve(). The lists
 * fromJuly and fromJanuary both take 15 March 2024 as the current day, so no result depends on the
 * clock. Years of the first cross New Year, those of the second match the calendar. A month key
 * counts from the start of the business year, so key 1 is July in one list and January in the
 * other.
 */
#include "filters/period.h"

#include <gmock/gmock.h>

namespace {

using Jahr = cWirtschaftsJahr;

const cWirtschaftsJahre fromJuly({2019, 7, 1}, {2024, 3, 15});
const cWirtschaftsJahre fromJanuary({2022, 1, 1}, {2024, 3, 15});

// Keys 1 to 12 are months, 13 to 16 quarters, 17 and 18 halves and 19 the whole year. The days are
// not known until the period is resolved against a list of years.
Period inYear(int year, int key)
{
    Period period;
    period.jahr = year;
    period.period = key;
    return period;
}

// resolve() works in place, so the parameter is taken by value to leave the caller's period
// untouched.
Period resolved(Period period, const cWirtschaftsJahre &years)
{
    period.resolve(years);
    return period;
}

} // namespace

// Month key n lies n - 1 months after the first one: key 8 of a year from July 2023 is February
// 2024. A year that begins within a month has a short first period: from 15 March 2023, key 1 ends
// on 31 March, key 2 is all of April and the twelfth ends on 29 February 2024, which also ends the
// year.
TEST(BusinessYear, EndsWithItsTwelfthPeriod)
{
    const struct {
        QDate begin;
        int key;
        DaySpan days;
    } cases[] = {
        {{2024, 1, 1}, Jahr::Jahr, {{2024, 1, 1}, {2024, 12, 31}}},
        {{2024, 1, 1}, 2, {{2024, 2, 1}, {2024, 2, 29}}},
        {{2024, 1, 1}, Jahr::Quartal4, {{2024, 10, 1}, {2024, 12, 31}}},
        {{2023, 7, 1}, Jahr::Jahr, {{2023, 7, 1}, {2024, 6, 30}}},
        {{2023, 7, 1}, 1, {{2023, 7, 1}, {2023, 7, 31}}},
        {{2023, 7, 1}, 8, {{2024, 2, 1}, {2024, 2, 29}}},
        {{2023, 7, 1}, Jahr::Quartal1 + 2, {{2024, 1, 1}, {2024, 3, 31}}},
        {{2023, 7, 1}, Jahr::Halbjahr2, {{2024, 1, 1}, {2024, 6, 30}}},
        {{2023, 3, 15}, 1, {{2023, 3, 15}, {2023, 3, 31}}},
        {{2023, 3, 15}, 2, {{2023, 4, 1}, {2023, 4, 30}}},
        {{2023, 3, 15}, Jahr::Jahr, {{2023, 3, 15}, {2024, 2, 29}}},
        {{2023, 7, 1}, Jahr::Buchungsperiode, {{2023, 7, 1}, {2024, 6, 30}}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(Jahr(c.begin).GetPeriodDates(c.key), c.days) << c.begin.toString().toStdString() << c.key;
    // Free input has no days of its own, and neither have numbers that are no key.
    for (const int none : {0, int(Jahr::FreieEingabe), 22})
        EXPECT_FALSE(Jahr({2024, 1, 1}).GetPeriodDates(none));
    EXPECT_EQ(Jahr({2023, 7, 1}).bis, QDate(2024, 6, 30));
}

TEST(BusinessYear, IsFoundForEveryDayFromTheFirstOneOn)
{
    const auto yearOf = [](const cWirtschaftsJahre &years, QDate day) {
        const auto year = years.GetObjectByDate(day);
        return year ? year->number() : 0;
    };
    // A year bears the number of the calendar year it begins in, so 30 June 2024 still belongs to
    // 2023. fromJuly already reaches into the year from 1 July 2024, while fromJanuary ends with
    // 2024; yearOf turns a day without a year into 0.
    EXPECT_EQ(yearOf(fromJuly, {2024, 6, 30}), 2023);
    EXPECT_EQ(yearOf(fromJuly, {2024, 7, 1}), 2024);
    EXPECT_EQ(yearOf(fromJuly, {2019, 6, 30}), 0);
    EXPECT_EQ(yearOf(fromJanuary, {2025, 1, 1}), 0);
    EXPECT_EQ(yearOf(fromJanuary, {}), 0);
    EXPECT_EQ(fromJuly.GetObjectByDateOrAktuell({2010, 1, 1}).number(), 2023);
    // The current day comes before the first business year. Instead of an empty list there is a
    // year from 1 January 2019, in the same rhythm, and the menu offers it too.
    const cWirtschaftsJahre none({2020, 1, 1}, {2019, 5, 1});
    EXPECT_EQ(none.GetObjectByDateOrAktuell({2019, 5, 1}).von, QDate(2019, 1, 1));
    EXPECT_EQ(none.GetMenuList(), (cMenuList{{u"2019"_s, u"2019"_s}}));
    // The calendar years cover the business years completely: 2019 counts from January although
    // the first one began in July, and 2025 is included because the last one runs until 30 June
    // 2025.
    EXPECT_EQ(yearOf(fromJuly.calendarYears(), {2019, 1, 1}), 2019);
    EXPECT_EQ(yearOf(cWirtschaftsJahre({2019, 7, 1}, {2024, 8, 1}).calendarYears(), {2025, 6, 30}), 2025);
}

TEST(BusinessYear, BeginsInTheMonthOfTheFirm)
{
    const struct {
        QDate day;
        int month;
        DaySpan year;
    } cases[] = {
        {{2024, 3, 15}, 4, {{2023, 4, 1}, {2024, 3, 31}}},
        {{2024, 4, 1}, 4, {{2024, 4, 1}, {2025, 3, 31}}},
        {{2024, 12, 31}, 1, {{2024, 1, 1}, {2024, 12, 31}}},
        {{2023, 6, 15}, 3, {{2023, 3, 1}, {2024, 2, 29}}},
        {{2024, 11, 30}, 12, {{2023, 12, 1}, {2024, 11, 30}}},
        {{2024, 6, 15}, 13, {}},
        {{2024, 6, 15}, 0, {}},
        {{}, 4, {}},
    };
    for (const auto &[day, month, year] : cases) {
        EXPECT_EQ(mLookupAndFormat::GetWjBeginn(day, month), year.von) << month;
        EXPECT_EQ(mLookupAndFormat::GetWjEnde(day, month), year.bis) << month;
    }
    // The third argument moves the day into another year: 15 June 2020 lies before July, so its
    // business year began in 2019. 2023 has no 29 February, and the result is the year that begins
    // on 1 March 2023.
    EXPECT_EQ(mLookupAndFormat::GetWjBeginn({2024, 6, 15}, 7, 2020), QDate(2019, 7, 1));
    EXPECT_EQ(mLookupAndFormat::GetWjEnde({2024, 6, 15}, 7, 2020), QDate(2020, 6, 30));
    EXPECT_EQ(mLookupAndFormat::GetWjBeginn({2024, 2, 29}, 3, 2023), QDate(2023, 3, 1));
}

TEST(BusinessYear, OffersItsPeriodsByName)
{
    const cMenuList menu = Jahr({2023, 7, 1}).PeriodeMenuList();
    // The year, two halves, four quarters and twelve months make 19 rows; the other three places
    // separate these groups. Month names follow the business year, so Juli has key 1 and Juni key
    // 12.
    ASSERT_EQ(menu.size(), 22);
    EXPECT_EQ(menu[0], (MenuRow{u"Jahr"_s, u"19"_s}));
    EXPECT_TRUE(menu[1].isSeparator());
    EXPECT_EQ(menu[3], (MenuRow{u"2. Halbjahr"_s, u"18"_s}));
    EXPECT_EQ(menu[5], (MenuRow{u"1. Quartal"_s, u"13"_s}));
    EXPECT_EQ(menu[10], (MenuRow{u"Juli"_s, u"1"_s}));
    EXPECT_EQ(menu[21], (MenuRow{u"Juni"_s, u"12"_s}));
    EXPECT_EQ(fromJanuary.GetMenuList(),
              (cMenuList{{u"2022"_s, u"2022"_s}, {u"2023"_s, u"2023"_s}, {u"2024"_s, u"2024"_s}}));
}

// A year or key that does not exist falls back to the current business year as a whole, as 2030
// with 99 shows. Thirty days back from 15 March 2024 is 14 February, both ends included. Reversed
// days are swapped, and a missing end is filled with the end of the last year in the list, 30 June
// 2025, whereas ALLE_JAHRE stays open.
TEST(PeriodTest, StandsForDays)
{
    Period back;
    back.art = Period::ZURUECKLIEGEND;
    back.tageZurueck = 30;
    Period all;
    all.art = Period::ALLE_JAHRE;
    const Period reversed = Period::of({{2024, 5, 10}, {2024, 5, 2}});
    const struct {
        Period period;
        DaySpan days;
        QString text;
    } cases[] = {
        {inYear(2023, 1), {{2023, 7, 1}, {2023, 7, 31}}, u"01.07.2023 - 31.07.2023"_s},
        {inYear(2030, 99), {{2023, 7, 1}, {2024, 6, 30}}, u"01.07.2023 - 30.06.2024"_s},
        {back, {{2024, 2, 14}, {2024, 3, 15}}, u"14.02.2024 - 15.03.2024"_s},
        {all, {{2019, 7, 1}, {}}, u"ab 01.07.2019"_s},
        {reversed, {{2024, 5, 2}, {2024, 5, 10}}, u"02.05.2024 - 10.05.2024"_s},
        {Period::of({{2024, 5, 2}, {2024, 5, 2}}), {{2024, 5, 2}, {2024, 5, 2}}, u"02.05.2024"_s},
        {Period::of({{2024, 5, 2}, {}}), {{2024, 5, 2}, {2025, 6, 30}}, u"02.05.2024 - 30.06.2025"_s},
        {Period::ofMonth({2016, 2, 15}), {{2016, 2, 1}, {2016, 2, 29}}, u"01.02.2016 - 29.02.2016"_s},
    };
    for (const auto &c : cases) {
        const Period period = resolved(c.period, fromJuly);
        EXPECT_EQ(period.tage, c.days) << c.text.toStdString();
        EXPECT_EQ(period.text(), c.text);
    }
    const cWirtschaftsJahre none({2030, 1, 1}, {2024, 3, 15});
    EXPECT_EQ(resolved(Period(), none).tage, (DaySpan{{2024, 1, 1}, {2024, 12, 31}}));
}

// A step keeps the kind of period: after the fourth quarter, key 16, comes key 13 of the next
// year, and before the second half comes the first. There is no step beyond the list, which runs
// from 2022 to 2024.
TEST(PeriodTest, StepsToTheNextOneOfItsLength)
{
    const struct {
        int year, key, direction;
        int toYear, toKey; // 0: there is none
    } cases[] = {
        {2023, 12, 1, 2024, 1},  {2023, 1, -1, 2022, 12},  {2023, 5, 1, 2023, 6},   {2023, 13, -1, 2022, 16},
        {2023, 16, 1, 2024, 13}, {2023, 18, -1, 2023, 17}, {2023, 18, 1, 2024, 17}, {2023, 19, 1, 2024, 19},
        {2022, 19, -1, 0, 0},    {2022, 1, -1, 0, 0},      {2024, 19, 1, 0, 0},     {2024, 16, 1, 0, 0},
    };
    for (const auto &c : cases) {
        Period period = resolved(inYear(c.year, c.key), fromJanuary);
        // Kept for the rows without a neighbour, where step() gives false and must leave the
        // period unchanged.
        const Period before = period;
        EXPECT_EQ(period.step(c.direction, fromJanuary), c.toYear != 0);
        EXPECT_EQ(period, c.toYear ? resolved(inYear(c.toYear, c.toKey), fromJanuary) : before)
            << c.year << ' ' << c.key;
    }
}
