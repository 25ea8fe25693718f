/*
 * Exercises cFilterBase through small filters that declare their own tags and supply the business
 * years. TripFilter has two criteria, a period with the default prefix, a second one under p2 and
 * four plain values; its public `today` serves as the current day, so a test can move the date.
 * The tests set values by tag, then read them back typed, reset them, pass them through a
 * cPropertyList, step back through frozen states or hand the period of one filter to another. The
 * business years are asked for anew, so a changed `today` shows in later calls.
 */
#include "filters/filterbase.h"

#include <gmock/gmock.h>

namespace {

class TripFilter : public cFilterBase {
public:
    TripFilter() : cFilterBase(iQueryContext())
    {
        add({{u"TITEL"_s, u"Titel"_s, OnRequest, {{{u"titel"_s, QString()}}, nullptr}},
             {u"AUSWAHL"_s, u"Auswahl"_s, Always, {{{u"auswahl"_s, QStringList()}}, nullptr}}});
        declare(Period().values(u"p1"_s));
        declare(Period().values(u"p2"_s));
        // The type of each default fixes the kind its tag keeps: the text "2" set on art comes
        // back as the int 2, and QDate() makes tag a date although it starts out empty.
        declare({{u"art"_s, 0}, {u"betrag"_s, 0.0}, {u"chronologisch"_s, true}, {u"tag"_s, QDate()}});
        // Has to run in this constructor and not in the base one: it needs the override of
        // GetWirtschaftsJahre and `today`, and neither is available while cFilterBase is being
        // constructed.
        ResetFilter();
    }
    cWirtschaftsJahre GetWirtschaftsJahre() const override { return cWirtschaftsJahre({2020, 1, 1}, today); }
    QDate today{2024, 3, 15};
};

Period monthOf2023(int key)
{
    Period period;
    period.jahr = 2023;
    period.period = key;
    return period;
}

} // namespace

// Tags are found whatever their case, as ART for art shows, and a value of another type is
// converted to the kind of its tag. The order of the rows matters: the empty text for tag is a
// change only because the row before it stored 2017-03-05.
TEST(FilterValues, KeepTheirKind)
{
    TripFilter filter;
    const struct {
        QString tag;
        QVariant value, kept;
    } cases[] = {
        {u"ART"_s, u"2"_s, 2},
        {u"betrag"_s, u"12.5"_s, 12.5},
        {u"chronologisch"_s, u"False"_s, false},
        {u"tag"_s, u"2017-03-05"_s, QDate(2017, 3, 5)},
        {u"tag"_s, u""_s, QDate()},
        {u"titel"_s, 7, u"7"_s},
        {u"auswahl"_s, u"000001000004Büro"_s, QStringList{u"Büro"_s}},
    };
    QStringList told;
    filter.ValueChange = [&](const QString &tag) { told << tag; };
    for (const auto &c : cases) {
        EXPECT_TRUE(filter.SetValue4Tag(c.tag, c.value)) << c.tag.toStdString();
        EXPECT_EQ(filter.GetValue4Tag(c.tag), c.kept) << c.tag.toStdString();
        // The same raw value converts to what is already stored, so it is no change and
        // ValueChange stays silent. That is why told ends up with one entry per row.
        EXPECT_FALSE(filter.SetValue4Tag(c.tag, c.value)) << c.tag.toStdString();
    }
    EXPECT_EQ(told.size(), std::size(cases));
    // titel holds "7" by now, so the false does not come from equal values: an invalid QVariant is
    // turned down. An unknown tag is turned down as quietly when set, but reading it throws.
    EXPECT_FALSE(filter.SetValue4Tag(u"titel"_s, {}));
    EXPECT_FALSE(filter.SetValue4Tag(u"unbekannt"_s, 1));
    EXPECT_THROW(filter.number(u"unbekannt"_s), std::out_of_range);
}

TEST(FilterReset, ShowsThePresentYear)
{
    TripFilter filter;
    EXPECT_EQ(filter.GetPeriod().tage, (DaySpan{{2024, 1, 1}, {2024, 12, 31}}));
    EXPECT_EQ(filter.GetPeriod().frei, filter.GetPeriod().tage);
    EXPECT_EQ(filter.GetPeriod(u"p2"_s), filter.GetPeriod());
    EXPECT_EQ(filter.IsResetStatus(), 0);

    filter.SetValue4Tag(u"titel"_s, u"Messe"_s);
    filter.SetValue4Tag(u"chronologisch"_s, false);
    // titel and chronologisch both differ from their defaults, which makes 2.
    EXPECT_EQ(filter.IsResetStatus(), 2);
    EXPECT_TRUE(filter.ResetCriterion(u"titel"_s));
    EXPECT_FALSE(filter.ResetCriterion(u"titel"_s));
    // 2016 lies before the first business year, 2020, so a month set this way is not bound to the
    // years on offer. chronologisch, set to false above, has its default again afterwards.
    filter.SetP1ToMonth({2016, 2, 15});
    EXPECT_EQ(filter.GetPeriod().tage, (DaySpan{{2016, 2, 1}, {2016, 2, 29}}));
    EXPECT_TRUE(filter.flag(u"chronologisch"_s));

    // Nothing tells the filter about the new day; the reset asks for the business years again and
    // so moves from 2024 to 2025.
    filter.today = {2025, 1, 2};
    filter.ResetFilter();
    EXPECT_EQ(filter.GetPeriod().tage.von, QDate(2025, 1, 1));
}

// ShowYearOf moves the period, and returns true, if the day lies outside it. It then shows the
// whole year of that day, even where a single month was set: January 2023 hides 1 February 2023,
// so all of 2023 follows. ALLE_JAHRE has no end and hides no later day, and an invalid day changes
// nothing. SetPeriod gives each row its own start, so the rows do not depend on one another.
TEST(FilterPeriod, FollowsADayThatItHides)
{
    TripFilter filter;
    filter.SetValue4Tag(u"titel"_s, u"Messe"_s);
    const struct {
        Period before;
        QDate day;
        bool follows;
        DaySpan after;
    } cases[] = {
        {{}, {2024, 12, 31}, false, {{2024, 1, 1}, {2024, 12, 31}}},
        {{}, {2023, 12, 31}, true, {{2023, 1, 1}, {2023, 12, 31}}},
        {monthOf2023(cWirtschaftsJahr::Monat1), {2023, 2, 1}, true, {{2023, 1, 1}, {2023, 12, 31}}},
        {Period::ofMonth({2024, 3, 1}), {2024, 4, 1}, true, {{2024, 1, 1}, {2024, 12, 31}}},
        {{.art = Period::ALLE_JAHRE}, {2023, 2, 1}, false, {{2020, 1, 1}, {}}},
        {{}, {2025, 1, 8}, true, {{2025, 1, 1}, {2025, 12, 31}}}, // planned, and can't be chosen yet
        {{}, {}, false, {{2024, 1, 1}, {2024, 12, 31}}},
    };
    for (const auto &[before, day, follows, after] : cases) {
        filter.SetPeriod(before);
        EXPECT_EQ(filter.ShowYearOf(day), follows) << day.toString().toStdString();
        EXPECT_EQ(filter.GetPeriod().tage, after) << day.toString().toStdString();
        EXPECT_EQ(filter.text(u"titel"_s), u"Messe"_s);
    }
}

TEST(FilterReset, DaysBackCountFromToday)
{
    TripFilter filter;
    Period back;
    back.art = Period::ZURUECKLIEGEND;
    back.tageZurueck = 7;
    filter.SetPeriod(back);
    cPropertyList stored;
    filter.PrefsSave(stored);
    filter.today = {2024, 3, 16};
    // The number of days back is what counts, not the dates of the day it was saved. On 15 March
    // the period began on 8 March; on the 16th it begins on 16 - 7 = 9 March, both when read
    // directly and after a load.
    EXPECT_EQ(filter.GetPeriod().tage, (DaySpan{{2024, 3, 9}, {2024, 3, 16}}));
    filter.PrefsLoad(stored);
    EXPECT_EQ(filter.GetValue4Tag(u"p1Von"_s), QDate(2024, 3, 9));
}

TEST(FilterPrefs, ComeBackFromSettingsAndSets)
{
    TripFilter filter;
    filter.SetValue4Tag(u"titel"_s, u"Messe & Büro"_s);
    filter.SetValue4Tag(u"auswahl"_s, QStringList{u"Büro"_s, u"Lager"_s});
    filter.SetValue4Tag(u"chronologisch"_s, false);
    filter.SetPeriod(monthOf2023(5));
    EXPECT_EQ(filter.shownTags(), QStringList{u"AUSWAHL"_s});
    // The undeclared tag VERALTET is dropped without an error, and AUSWAHL stays although it is
    // not named, because it is declared as Always.
    filter.showTags({u"TITEL"_s, u"VERALTET"_s});
    cPropertyList stored, fromXml;
    filter.PrefsSave(stored);
    // The & and the ü have to survive the way through XML, so the reloaded list is checked beside
    // the one kept in memory.
    ASSERT_TRUE(fromXml.LoadXML(stored.SaveXML()));
    for (const cPropertyList &list : {stored, fromXml}) {
        TripFilter other;
        other.PrefsLoad(list);
        EXPECT_EQ(other.text(u"titel"_s), u"Messe & Büro"_s);
        EXPECT_EQ(other.texts(u"auswahl"_s), (QStringList{u"Büro"_s, u"Lager"_s}));
        EXPECT_FALSE(other.flag(u"chronologisch"_s));
        EXPECT_EQ(other.GetPeriod().tage, (DaySpan{{2023, 5, 1}, {2023, 5, 31}}));
        EXPECT_EQ(other.shownTags(), (QStringList{u"AUSWAHL"_s, u"TITEL"_s}));
        // Values that a list lacks go back to their defaults instead of staying as they were.
        other.PrefsLoad(cPropertyList());
        EXPECT_EQ(other.IsResetStatus(), 0);
    }
}

TEST(FilterCriteria, OfOneGroupExcludeEachOther)
{
    class Grouped : public cFilterBase {
    public:
        Grouped() : cFilterBase(iQueryContext())
        {
            const auto editor = [](const QString &value) { return Criterion::Editor{{{value, 0}}, nullptr}; };
            add({{u"A"_s, {}, Always, editor(u"a"_s)},
                 {u"P1"_s, {}, Always, editor(u"p1"_s), 1},
                 {u"P2"_s, {}, OnRequest, editor(u"p2"_s), 1},
                 {u"B"_s, {}, OnRequest, editor(u"b"_s)}});
            ResetFilter();
        }
        cWirtschaftsJahre GetWirtschaftsJahre() const override { return cWirtschaftsJahre({2020, 1, 1}); }
    };
    Grouped filter;
    // B displaces nothing and gives false. P2 shares group 1 with P1, so adding it removes P1,
    // even though that one is declared as Always, sets p1 from 7 back to 0 and gives true.
    EXPECT_FALSE(filter.addTag(u"B"_s));
    filter.SetValue4Tag(u"p1"_s, 7);
    EXPECT_TRUE(filter.addTag(u"P2"_s));
    EXPECT_EQ(filter.number(u"p1"_s), 0);
    EXPECT_EQ(filter.shownTags(), (QStringList{u"A"_s, u"P2"_s, u"B"_s}));
    // Of two tags in one group the first one named wins. B goes because it is not in the new list,
    // while A is declared as Always and stays.
    filter.showTags({u"P2"_s, u"P1"_s});
    EXPECT_EQ(filter.shownTags(), (QStringList{u"A"_s, u"P2"_s}));
}

TEST(FilterChanges, AreThoseSinceTheListWasLoaded)
{
    TripFilter filter;
    EXPECT_FALSE(filter.CheckAenderung());
    EXPECT_FALSE(filter.UndoFilter(true));
    EXPECT_TRUE(filter.FreezeValues());
    EXPECT_FALSE(filter.FreezeValues());
    filter.SetValue4Tag(u"titel"_s, u"Messe"_s);
    EXPECT_TRUE(filter.CheckAenderung());
    EXPECT_TRUE(filter.FreezeValues());
    EXPECT_EQ(filter.UndoCount(), 2);
    filter.SetValue4Tag(u"titel"_s, u"Tagung"_s);
    // Tagung was never frozen, so undoing with true returns to the last frozen state, Messe.
    // Undoing with false goes one state further back, to the empty titel, and leaves a single
    // state.
    EXPECT_TRUE(filter.UndoFilter(true));
    EXPECT_EQ(filter.text(u"titel"_s), u"Messe"_s);
    EXPECT_TRUE(filter.UndoFilter(false));
    EXPECT_EQ(filter.text(u"titel"_s), QString());
    EXPECT_EQ(filter.UndoCount(), 1);
}

TEST(FilterCoupling, TakesThePeriodOfABusinessYear)
{
    TripFilter source, target;
    cPropertyList list;
    source.SetPeriod(monthOf2023(16));
    source.PrefsSave(list);
    EXPECT_TRUE(source.isSyncFilterSource());
    EXPECT_TRUE(target.SyncFilterTo(list));
    // Key 16 is the fourth quarter, so October to December 2023 arrives. A second call finds the
    // period already in place and reports no change.
    EXPECT_EQ(target.GetPeriod().tage, (DaySpan{{2023, 10, 1}, {2023, 12, 31}}));
    EXPECT_FALSE(target.SyncFilterTo(list));
    EXPECT_FALSE(target.SyncFilterTo(cPropertyList()));

    // A free month breaks the coupling in both directions: the source ignores the quarter still
    // held in the list, and once its own month is saved there, neither filter takes anything from
    // it.
    source.SetPeriod(Period::ofMonth({2022, 1, 1}));
    EXPECT_FALSE(source.SyncFilterTo(list)); // it shows no business year
    source.PrefsSave(list);
    EXPECT_FALSE(source.isSyncFilterSource());
    EXPECT_FALSE(target.SyncFilterTo(list));
    EXPECT_FALSE(source.SyncFilterTo(list));
}

TEST(FilterCoupling, LeavesPagesWithoutAPeriodAlone)
{
    class CountryFilter : public cFilterBase {
    public:
        using cFilterBase::cFilterBase;
        cWirtschaftsJahre GetWirtschaftsJahre() const override { return cWirtschaftsJahre({2020, 1, 1}); }
    };
    TripFilter trips;
    CountryFilter countries{iQueryContext()};
    cPropertyList list;
    trips.SetPeriod(monthOf2023(1));
    trips.PrefsSave(list);
    // Freezing first gives CheckAenderung a state to compare with, so it would notice if the
    // refused coupling had still altered a value.
    countries.FreezeValues();
    EXPECT_FALSE(countries.SyncFilterTo(list));
    EXPECT_FALSE(countries.CheckAenderung());
    EXPECT_FALSE(countries.isSyncFilterSource());
}
