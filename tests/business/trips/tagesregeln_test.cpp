#include "business/trips/tagesregeln.h"

#include "trips.h"

namespace {

struct DayRules : Trips {
    enum Status { Employee, Entrepreneur };

    // Its fields as letters: f breakfast, m meals, a asks how they count, s as benefits, k from the
    // allowance, l countries, u night, h absence, < and > borders.
    static QString allowed(Country country, const cReise &trip, size_t day)
    {
        const Tagesregeln r = dayRules(country, trip, day);
        QString text;
        const std::pair<bool, char> fields[] = {
            {r.fruehstueck, 'f'}, {r.mahlzeiten, 'm'},   {r.kuerzungsart, 'a'}, {r.sachbezug, 's'},
            {r.kuerzung, 'k'},    {r.laender, 'l'},      {r.uePauschale, 'u'},  {r.abwesenheit, 'h'},
            {r.grenzeHin, '<'},   {r.grenzeZurueck, '>'}};
        for (const auto &[isAllowed, letter] : fields)
            text += isAllowed ? QString(QLatin1Char(letter)) : QString();
        return text;
    }
};

} // namespace

TEST_F(DayRules, DependOnTheCountryTheTravellerAndTheDay)
{
    const struct Case {
        const char *name;
        Country country;
        int status;
        QDate date;
        QString meals;
        int absence;
        bool withheld;
        QString expected, mealsAfterwards;
        bool reduces; // before, what was stored is the opposite where the rules leave a choice
    } cases[] = {
        {"Swiss employee", Country::Switzerland, Employee, first, u"FM"_s, -1, false, u"fmasku"_s, u"FM"_s,
         false},
        {"without meals there is nothing to count",
         Country::Switzerland,
         Employee,
         first,
         {},
         -1,
         false,
         u"fmsku"_s,
         {},
         true},
        {"Swiss entrepreneur", Country::Switzerland, Entrepreneur, first, u"F"_s, -1, false, u"fmak"_s,
         u"F"_s, false},
        {"Germany before the reform",
         Country::Germany,
         Employee,
         {2013, 12, 31},
         u"F"_s,
         0,
         false,
         u"fmaskuh"_s,
         u"F"_s,
         false},
        {"and after it",
         Country::Germany,
         Employee,
         {2014, 1, 1},
         u"F"_s,
         2,
         false,
         u"fmakuh"_s,
         u"F"_s,
         true},
        {"a short day", Country::Germany, Employee, first, u"F"_s, 0, false, u"fmasuh"_s, u"F"_s, false},
        {"without an allowance", Country::Germany, Employee, first, u"A"_s, 4, true, u"fmasu"_s, u"A"_s,
         false},
        {"entrepreneurs have no benefits in kind",
         Country::Germany,
         Entrepreneur,
         first,
         u"FMA"_s,
         4,
         true,
         u"a"_s,
         {},
         true},
        {"Austria: lunch and dinner are all meals", Country::Austria, Employee, first, u"FMA"_s, -1, false,
         u"mu"_s, u"MA"_s, false},
        {"no rules", Country::None, Employee, first, u"FMA"_s, -1, false, u"fmu"_s, u"FMA"_s, false},
    };
    for (const Case &c : cases) {
        SCOPED_TRACE(c.name);
        cReise journey = trip(c.date, c.date.addDays(1));
        journey.fahrerStatus = c.status;
        cTagespauschale &day = journey.tagespauschalen[0];
        day.vLand = QString::fromUtf16(rulesOf(c.country).name);
        day.verpflegung = c.meals;
        day.abwesenheit = c.absence;
        day.vPauschale = c.withheld;
        day.kuerzungPauschal = false;
        EXPECT_EQ(allowed(c.country, journey, 0), c.expected);
        EXPECT_FALSE(dayRules(c.country, journey, 1).uePauschale) << "after the last day there is no night";
        followDayRules(c.country, journey, 0);
        EXPECT_EQ(day.verpflegung, c.mealsAfterwards);
        EXPECT_EQ(day.kuerzungPauschal, c.reduces);
    }
}

TEST_F(DayRules, AustrianBordersAreCrossedOnceAndAbroad)
{
    const Country austria = Country::Austria;
    cReise journey = trip(first, first.addDays(2), u"Italien"_s);
    journey.tagespauschalen[0].vLand = u"Österreich"_s;
    EXPECT_EQ(allowed(austria, journey, 0), u"fmlu"_s);
    EXPECT_EQ(allowed(austria, journey, 1), u"fmlu<>"_s);
    journey.tagespauschalen[1].grenzeHin = mDateTime::moment(first.addDays(1), {9, 30});
    EXPECT_EQ(allowed(austria, journey, 1), u"fmlu<>"_s);
    EXPECT_EQ(allowed(austria, journey, 2), u"fml>"_s);

    setVerpflegungsland(austria, journey.tagespauschalen[1], u"Österreich"_s);
    EXPECT_FALSE(journey.tagespauschalen[1].grenzeHin.isValid());
    EXPECT_EQ(journey.tagespauschalen[1].ueLand, u"Österreich"_s);
    EXPECT_EQ(allowed(austria, journey, 2), u"fml<>"_s);
}
