#include "business/firm/jahreszahlen.h"
#include "testdatabase.h"

using testing::UnorderedElementsAre;

TEST_F(BusinessDatabase, DatesOfAFirmMoveTogether)
{
    Session &session = Session::current();
    const auto ask = std::exchange(session.ask, [](const Question &) { return Answer::Ok; });
    const auto showErrors =
        std::exchange(session.showErrors, [this](const ErrorList &list) { errors = list; });
    Database &database = context.GetDB();
    const auto dates = [&] {
        return database
            .select(u"SELECT DatumVon FROM FAHRT UNION ALL SELECT DatumBis FROM FAHRT "
                    "UNION ALL SELECT Datum FROM BELEG UNION ALL SELECT HotelAnkunft FROM BELEG"_s)
            .texts();
    };
    ASSERT_TRUE(database.execute(u"INSERT INTO FAHRT (Firma_id, DatumVon, DatumBis) VALUES "
                                 "(1, '2016-05-03 08:15:00', NULL), (2, '2016-05-03 08:15:00', NULL)"_s));
    ASSERT_TRUE(database.execute(
        u"INSERT INTO BELEG (Firma_id, Datum, HotelAnkunft) VALUES (1, '2016-12-31', '')"_s));
    const QStringList before = dates();

    cBLFunctions::UpdateJahreszahlen(context, true, [](ErrorList &) { return true; });
    EXPECT_THAT(dates(), UnorderedElementsAre(u"2017-05-03 08:15:00"_s, u"2016-05-03 08:15:00"_s, u""_s,
                                              u""_s, u"2017-12-31"_s, u""_s));
    cBLFunctions::UpdateJahreszahlen(context, false, [](ErrorList &) { return true; });
    EXPECT_EQ(dates(), before);
    EXPECT_TRUE(errors.isEmpty()) << said();

    cBLFunctions::UpdateJahreszahlen(context, true,
                                     [](ErrorList &list) { return fail(list, u"Reise gesperrt"_s); });
    EXPECT_EQ(dates(), before);
    EXPECT_EQ(errors.size(), 2);
    session.ask = ask;
    session.showErrors = showErrors;
}
