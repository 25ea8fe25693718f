#include "core/datetime.h"

#include <QLocale>
#include <gmock/gmock.h>

using namespace mDateTime;

TEST(DateTime, ReadsTypedDays)
{
    const struct {
        QStringView text;
        QDate day;
    } cases[] = {{u"31.4.2024", {}},          {u"29.2.2024", {2024, 2, 29}},
                 {u"29.2.2023", {}},          {u"15.4.24", {2024, 4, 15}},
                 {u"1.1.80", {2080, 1, 1}},   {u"1.1.81", {1981, 1, 1}},
                 {u"1.1.2090", {2090, 1, 1}}, {u"", {}},
                 {u"1.13.2024", {}},          {u"1.1.20245", {}}};
    for (const auto &c : cases) {
        EXPECT_EQ(ParseDateSystem(c.text), c.day) << c.text.toUtf8().constData();
        EXPECT_EQ(ConvertStringToDate(c.text), c.day) << c.text.toUtf8().constData();
    }
    EXPECT_EQ(ConvertStringToDate(u"15. März 2024"), QDate(2024, 3, 15));
    EXPECT_EQ(ConvertStringToDate(u"2024-03-15"), QDate(2024, 3, 15));
}

TEST(DateTime, ReadsTheMomentsThatProgramsWrite)
{
    const std::pair<QStringView, QString> cases[] = {
        {u"20270501", u"2027-05-01 00:00:00"_s},
        {u"1.5.27", u"2027-05-01 00:00:00"_s},
        {u"01.05.2027 08:30", u"2027-05-01 08:30:00"_s},
        {u"1. Mai 2027 8:30:15", u"2027-05-01 08:30:15"_s},
        {u"01.05.2027, 08:30 Uhr", u"2027-05-01 08:30:00"_s},
        {u"2027-05-01 08:30:00 +0100", u"2027-05-01 09:30:00"_s},
        {u"2027-05-01T08:30:00", u"2027-05-01 08:30:00"_s},
        {u"2027-03-28T02:30:00.000", u"2027-03-28 02:30:00"_s}, // the clocks skip it
        {u"2027-05-01T08:30:00Z", u"2027-05-01 10:30:00"_s},
        {u"2027-05-01T08:30:00.5+01:00", u"2027-05-01 09:30:00"_s},
        {u"01.05.2027 8:30 PM", u"2027-05-01 20:30:00"_s},
        {u"01.05.2027, 12:30:15\u202fam", u"2027-05-01 00:30:15"_s},
        {u"01.05.2027 20:30 PM", {}},
        {u"20271301", {}},
        {u"01.05.2027 25:00", {}},
        {u"08:30", {}},
    };
    for (const auto &[text, moment] : cases) {
        EXPECT_EQ(GetSQLDateTime(ConvertStringToDateTime(text)), moment) << text.toUtf8().constData();
        EXPECT_EQ(GetSQLDate(ConvertStringToDate(text)), moment.left(10)) << text.toUtf8().constData();
    }
}

TEST(DateTime, ReadsTheDaysThatItWrites)
{
    const QLocale before;
    for (const auto country : {QLocale::Germany, QLocale::Austria, QLocale::Switzerland}) {
        const QLocale locale(QLocale::German, country);
        QLocale::setDefault(locale);
        for (int month = 1; month <= 12; ++month) {
            const QDate day(2024, month, 5);
            for (const QString &text :
                 {locale.toString(day, QLocale::LongFormat), locale.toString(day, QLocale::ShortFormat),
                  AbbreviatedDate(day), MidDate(day)})
                EXPECT_EQ(ConvertStringToDate(text), day) << text.toStdString();
        }
    }
    QLocale::setDefault(before);
}

TEST(DateTime, ReadsTypedTimes)
{
    EXPECT_EQ(ParseTimeSystem(u"8"), QTime(8, 0));
    EXPECT_EQ(ParseTimeSystem(u"12:30:15"), QTime(12, 30, 15));
    EXPECT_EQ(ParseTimeSystem(u"8:"), QTime(8, 0));
    for (const QStringView text : {u"24:00", u"12:60", u"8 Uhr", u""})
        EXPECT_FALSE(ParseTimeSystem(text).isValid());
    EXPECT_EQ(GetSQLDateTime(ParseDateTimeString(u"15.04.2024/10.30")), u"2024-04-15 10:30:00"_s);
    EXPECT_EQ(GetSQLDateTime(ParseDateTimeString(u"15.04.2024  9")), u"2024-04-15 09:00:00"_s);
    EXPECT_EQ(GetSQLDateTime(ParseDateTimeString(u"15.04.2024 25:00")), u"2024-04-16 01:00:00"_s);
    EXPECT_FALSE(ParseDateTimeString(u"31.04.2024 10:00").isValid());
}

TEST(DateTime, StoresTheClockOnTheWall)
{
    // An hour that the clocks skip in spring stays as it was entered.
    const QDateTime skipped = moment({2024, 3, 31}, {2, 30});
    EXPECT_EQ(mString::ConvertSQLStringToDateTime(GetSQLDateTime(skipped)), skipped);
    EXPECT_EQ(GetSQLDateTime(skipped), u"2024-03-31 02:30:00"_s);
    EXPECT_EQ(GetSQLDate({}), QString());
    EXPECT_FALSE(mString::ConvertSQLStringToDate(u"xx").isValid());
    EXPECT_EQ(MidDate({2024, 4, 5}), u"05.04.2024"_s);
}

TEST(DateTime, CountsWeeksWithinTheYear)
{
    const struct {
        QDate day;
        int week;
    } cases[] = {{{2024, 1, 1}, 1},    {{2021, 1, 1}, 53},   {{2021, 1, 4}, 1},    {{2023, 1, 1}, 52},
                 {{2026, 12, 31}, 53}, {{2024, 12, 30}, 53}, {{2025, 12, 29}, 53}, {{2022, 1, 2}, 52}};
    for (const auto &c : cases)
        EXPECT_EQ(WeekOfYearEU(c.day), c.week) << c.day.toString().toStdString();
}

TEST(DateTime, ComparesDaysOfWhichOneMayBeMissing)
{
    const QDate early(2024, 4, 14), late(2024, 4, 15);
    const struct {
        QDate day, other;
        int result;
    } cases[] = {{early, late, -1}, {late, early, 1}, {late, late, 0}, {{}, late, 0}, {late, {}, 0}};
    for (const auto &[day, other, result] : cases)
        EXPECT_EQ(CompareWith(day, other), result);
}

TEST(DateTime, LiesBetweenDaysOfWhichOneMayBeMissing)
{
    const QDate early(2024, 4, 14), day(2024, 4, 15), late(2024, 4, 16);
    const struct {
        QDate day, lower, upper;
        bool result;
    } cases[] = {{day, early, late, true}, {day, day, day, true},    {day, late, {}, false},
                 {day, {}, early, false},  {day, {}, late, true},    {day, {}, {}, true},
                 {{}, {}, {}, false},      {day, late, early, false}};
    for (const auto &c : cases)
        EXPECT_EQ(IsBetween(c.day, c.lower, c.upper), c.result) << c.lower.toString().toStdString();
}

TEST(DateTime, GoesToTheEndsOfTheMonth)
{
    QDate first(2024, 2, 10), last = first, none;
    mDateTime::SetDateToMonthBegin(first);
    mDateTime::SetDateToMonthEnd(last);
    mDateTime::SetDateToMonthEnd(none);
    EXPECT_EQ(first, QDate(2024, 2, 1));
    EXPECT_EQ(last, QDate(2024, 2, 29));
    EXPECT_FALSE(none.isValid());
    EXPECT_EQ(mDateTime::timeOnly(QTime(8, 5)), mDateTime::moment(QDate(1904, 1, 1), QTime(8, 5)));
}
