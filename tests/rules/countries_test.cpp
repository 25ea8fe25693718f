#include "rules/bundesland.h"
#include "rules/rules.h"

#include <gtest/gtest.h>

TEST(Countries, AreKnownByNameAndCode)
{
    using namespace mLookupAndFormat;
    EXPECT_EQ(LookupLandKZ(u"schweiz"), 3);
    EXPECT_EQ(LookupLandKZ(u"ÖSTERREICH"), 2);
    EXPECT_EQ(LookupLandKZ(u"de"), 1);
    EXPECT_EQ(LookupLandKZ(u"Liechtenstein"), 0);
    EXPECT_EQ(LookupLandKZ(u""), 0);
    EXPECT_EQ(LookupLandName(2), u"Österreich"_s);
    EXPECT_EQ(FormatLandForList(9), u"?"_s);
}

TEST(Countries, AreAtHomeInOneEdition)
{
    const std::pair<Country, int> cases[] = {
        {Country::None, 0}, {Country::Germany, 2}, {Country::Austria, 2}, {Country::Switzerland, 1}};
    for (const auto &[country, editions] : cases) {
        EXPECT_EQ(isHome(Edition::Tollwick, country) + 2 * isHome(Edition::Zephon, country), editions);
        EXPECT_EQ(countryOf(countryNames().value(int(country) - 1)), country);
    }
}

TEST(FederalStates, HaveTheirTaxNumbers)
{
    using namespace mLookupAndFormat;
    EXPECT_EQ(LookupBundeslandStNrPrefix(u"BAYERN") + LookupBundeslandStNrPostfix(u"bayern"), u"1157");
    for (const QStringView none : {u"Bern", u"Bremen", u" Bayern", u""})
        EXPECT_EQ(LookupBundeslandStNrPrefix(none) + LookupBundeslandStNrPostfix(none), QString());
    int numbers = 0;
    for (const cBundesland &state : bundesland()) {
        EXPECT_EQ(QStringView(state.stNr_Format).count(u'#'), state.stNr_Lenght);
        numbers |= 1 << state.nr;
    }
    EXPECT_EQ(numbers, 0x1fffe); // 1 to 16, each once
}
