#include "business/trips/uebernachtungskosten.h"

#include "business/trips/reisesaetze.h"
#include "trips.h"

namespace {

struct NightCosts : Trips {
    const QString hotel = u"Übernachtung effektiv Arbeitnehmer/in"_s;

    QStringList of(const cReise &trip)
    {
        const auto costs = GetUebernachtungskosten(trip, *ofFirm<Reisesaetze>(context, errors));
        return {money(costs.pauschal), money(costs.einzeln), money(costs.kombiniert)};
    }
    void stay(cReise &trip, double amount, QDate arrival, int nights)
    {
        cBeleg &bill = receipt(trip, hotel, amount, arrival.addDays(nights));
        bill.hotelAnkunft = arrival;
        bill.hotelTage = nights;
    }
};

} // namespace

TEST_F(NightCosts, AreComparedForTheThreeWaysOfPaying)
{
    cReise three = trip(first, first.addDays(2));
    three.uebernachtung = {5000, true};
    EXPECT_THAT(of(three), testing::ElementsAre(u"180.00"_s, u"0.00"_s, u"180.00"_s));
    stay(three, 12000, first, 1);
    EXPECT_THAT(of(three), testing::ElementsAre(u"180.00"_s, u"120.00"_s, u"210.00"_s));
    three.tagespauschalen[1].uePauschale = true;
    EXPECT_THAT(of(three), testing::ElementsAre(u"90.00"_s, u"120.00"_s, u"120.00"_s));
    three.tagespauschalen[1].uePauschale = false;
    three.belege.clear();
    stay(three, 12000, first, 1);
    stay(three, 8000, first.addDays(2), 1);
    EXPECT_EQ(of(three).last(), u"290.00"_s) << "the second night has no bill, however many there are";
}
