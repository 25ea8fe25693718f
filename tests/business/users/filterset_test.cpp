#include "business/users/filterset.h"

#include "testdatabase.h"

namespace {

struct FilterSets : BusinessDatabase {
    cFilterSet set(const QString &name, int page = 2023, RowId user = 1, const QString &klasse = {})
    {
        cFilterSet set(context);
        set.firma_id = 1;
        set.user_id = user;
        set.contentKlasse = page;
        set.filterklasse = klasse;
        set.bezeichnung = name;
        set.propertyList.SetString(u"titel"_s, u"Messe & <Büro>"_s);
        return set;
    }
    QString refusal(cFilterSet set)
    {
        ErrorList refused;
        return set.Save(refused) ? QString() : refused.value(0, cErrorLog({})).msg;
    }
};

} // namespace

TEST_F(FilterSets, KeepTheValuesOfAFilter)
{
    cFilterSet saved = set(u"Messen"_s);
    ASSERT_TRUE(saved.Save(errors)) << said();
    const auto loaded = byId<cFilterSet>(context, errors, saved.GetRowID());
    ASSERT_TRUE(loaded) << said();
    EXPECT_EQ(loaded->propertyList.GetString(u"titel"_s), u"Messe & <Büro>"_s);

    // Renamed as a list of sets does it, without having loaded the values.
    cFilterSet listed = cFilterSet::GetSets(context, errors, 2023).at(0);
    listed.bezeichnung = u"Messen 2024"_s;
    ASSERT_TRUE(listed.Save(errors)) << said();
    EXPECT_EQ(byId<cFilterSet>(context, errors, saved.GetRowID())->propertyList.GetString(u"titel"_s),
              u"Messe & <Büro>"_s);

    execute(u"UPDATE FILTER_SET SET XMLString = 'kein XML'"_s);
    EXPECT_TRUE(byId<cFilterSet>(context, errors, saved.GetRowID())->propertyList.propertys.isEmpty());
}

TEST_F(FilterSets, AreRefusedWithTheFirstReason)
{
    ASSERT_TRUE(set(u"Messen"_s).Save(errors)) << said();
    ASSERT_TRUE(set(u"Gebunden"_s, 2023, 1, u"A"_s).Save(errors)) << said();

    cFilterSet empty = set({});
    empty.propertyList.ClearAll();
    EXPECT_EQ(refusal(empty), u"Keine Filterdaten vorhanden"_s);
    EXPECT_EQ(refusal(set({})), u"Die Bezeichnung ist nicht eindeutig"_s);
    EXPECT_EQ(refusal(set(u"Messen"_s)), u"Die Bezeichnung wird schon verwendet"_s);
    EXPECT_EQ(refusal(set(u"Gebunden"_s)), u"Die Bezeichnung wird schon verwendet"_s);
    EXPECT_EQ(refusal(set(u"Messen"_s, 2023, 1, u"A"_s)), QString());
    EXPECT_EQ(refusal(set(u"Messen"_s, 2022)), QString());
    EXPECT_EQ(refusal(set(u"Messen"_s, 2023, 2)), QString());
}

TEST_F(FilterSets, AreListedAndCountedForOneUserAndPage)
{
    for (const QString &name : {u"Zürich"_s, u"Bern"_s})
        ASSERT_TRUE(set(name).Save(errors)) << said();
    ASSERT_TRUE(set(u"Genf"_s, 2023, 1, u"A"_s).Save(errors)) << said();
    ASSERT_TRUE(set(u"Basel"_s, 2023, 2).Save(errors)) << said();

    QStringList names;
    for (const cFilterSet &found : cFilterSet::GetSets(context, errors, 2023))
        names << found.bezeichnung;
    EXPECT_EQ(names, (QStringList{u"Bern"_s, u"Genf"_s, u"Zürich"_s}));
    EXPECT_EQ(cFilterSet::GetSetsCount(context, 2023), 3);
    ASSERT_TRUE(cFilterSet::GetSets(context, errors, 2023).at(0).Delete(errors)) << said();
    EXPECT_EQ(cFilterSet::GetSetsCount(context, 2023), 2);
    EXPECT_EQ(cFilterSet::GetSetsCount(context.withFirma(2), 2023), 0);
}
