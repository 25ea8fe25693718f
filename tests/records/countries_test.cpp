#include "records/countries.h"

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
