#include "business/trips/jahreszahlen.h"

#include "business/journeys/fahrt.h"
#include "trips.h"

using testing::ElementsAre;

TEST_F(Trips, MoveByAYearWithAllDatesOfTheirFirm)
{
    Session &session = Session::current();
    session.ask = [](const Question &) { return Answer::Ok; };
    session.showErrors = [this](const ErrorList &list) { errors = list; };
    execute(u"INSERT INTO FAHRT (Firma_id, DatumVon, DatumBis) VALUES (1, '2016-05-03 08:15:00', NULL), "
            "(2, '2016-05-03 08:15:00', '')"_s);
    execute(u"INSERT INTO BELEG (Firma_id, Datum, HotelAnkunft) VALUES (1, '2016-12-31', '')"_s);
    cReise trip = complete(u"R-1"_s);
    trip.tagespauschalen[1].verpflegung = u"F"_s;
    trip.tagespauschalen[1].grenzeHin = mDateTime::moment(first.addDays(1), {12, 30});
    ASSERT_TRUE(trip.Save(errors)) << said();
    const auto dates = [this] {
        return selected(u"SELECT DatumVon || ' ' || IFNULL(DatumBis, '-') FROM FAHRT "
                        "UNION ALL SELECT Datum || HotelAnkunft FROM BELEG "
                        "UNION ALL SELECT DatumVon FROM REISE "
                        "UNION ALL SELECT Datum || ' ' || Verpflegung || GrenzeHin FROM TAGESPAUSCHALE"_s);
    };
    const QStringList before = dates();
    cFahrt open(context); // in another program
    execute(u"UPDATE FAHRT SET _version = 1"_s);
    ASSERT_TRUE(open.Load(1, errors)) << said();

    cBLFunctions::UpdateJahreszahlen(context, true);
    EXPECT_THAT(dates(),
                ElementsAre(u"2017-05-03 08:15:00 -", u"2016-05-03 08:15:00 ", u"2017-12-31",
                            u"2025-05-01 08:00:00", u"2025-05-01 ", u"2025-05-02 F2025-05-02 12:30:00"))
        << said();
    EXPECT_FALSE(open.Save(errors, false)); // would bring its former dates back
    errors.clear();
    EXPECT_EQ(stored(trip).buchungsliste.front().datum, first.addDays(1).addYears(1));
    cBLFunctions::UpdateJahreszahlen(context, false);
    EXPECT_EQ(dates(), before) << said();

    execute(u"UPDATE REISE SET ReiseNr = ''"_s);
    cBLFunctions::UpdateJahreszahlen(context, true);
    EXPECT_EQ(dates(), before);
    EXPECT_THAT(reasons(), ElementsAre(u"Es ist keine Reisenummer angegeben!",
                                       u"Das Jahr konnte nicht geändert werden!"));
}
