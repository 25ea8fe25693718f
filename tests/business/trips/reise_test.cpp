#include "business/trips/reise.h"
#include "testdatabase.h"

namespace {

struct Trips : BusinessDatabase {};

TEST_F(Trips, ComeBackAsTheyWereStored)
{
    cReise trip(context);
    trip.firma_id = 1;
    trip.reise_id = 4;
    trip.strecke.ziel.ort = u"Genf"_s;
    trip.mitfahrer = {{u"A \\ B"_s, u"12"_s, {}}, {u"C"_s, {}, {}}};
    trip.kilometergeld = {0.7, true};
    ASSERT_TRUE(trip.Save(errors)) << said();

    cReise found(context);
    ASSERT_TRUE(found.Load(trip.GetRowID(), errors)) << said();
    EXPECT_EQ(found.strecke, trip.strecke);
    EXPECT_EQ(found.kilometergeld, trip.kilometergeld);
    const QList<cMitfahrer> passengers{{u"A / B"_s, u"12"_s, u"-"_s}, {u"C"_s, u"-"_s, u"-"_s}};
    EXPECT_EQ(found.mitfahrer, passengers);
}

} // namespace
