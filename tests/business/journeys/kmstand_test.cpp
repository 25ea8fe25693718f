#include "business/journeys/kmstand.h"

#include "logbook.h"

using testing::ElementsAre;

namespace {

struct Readings : Logbook {
    std::vector<cFahrt> journeys;
    Readings()
    {
        for (const QString &reason : {u"A"_s, u"B"_s, u"C"_s, u"D"_s})
            journeys.push_back(add(1, reason));
        add(2, u"X"_s);
    }
    bool change(size_t place, int reading, Folgefahrten following)
    {
        return ChangeKmStand(context, journeys[place].GetRowID(), reading, following, errors);
    }
    QStringList refusals(size_t place, int reading, Folgefahrten following)
    {
        const QStringList before = chain(1);
        EXPECT_FALSE(change(place, reading, following));
        EXPECT_EQ(chain(1), before);
        EXPECT_EQ(selected(u"SELECT COUNT(*) FROM FAHRTPROTOKOLL"_s), QStringList{u"0"_s});
        return reasons();
    }
};

const QString notChanged = u"Die KM-Stände konnten nicht geändert werden!"_s;

} // namespace

TEST_F(Readings, OfAllLaterJourneysAreShifted)
{
    // Further than the next ones drove, so that shifted readings meet others.
    ASSERT_TRUE(change(0, 1150, Folgefahrten::Alle)) << said();
    EXPECT_THAT(chain(1),
                ElementsAre(u"A 1000-1150"_s, u"B 1150-1200"_s, u"C 1200-1250"_s, u"D 1250-1300"_s));
    ASSERT_TRUE(change(1, 1160, Folgefahrten::Alle)) << said();
    EXPECT_THAT(chain(1),
                ElementsAre(u"A 1000-1150"_s, u"B 1150-1160"_s, u"C 1160-1210"_s, u"D 1210-1260"_s));
    EXPECT_THAT(chain(2), ElementsAre(u"X 1000-1050"_s));

    // Each correction can be traced.
    EXPECT_EQ(
        selected(u"SELECT GrundDerFahrt || Zaehler || ' ' || KmStandAbfahrt FROM FAHRTPROTOKOLL ORDER BY "
                 "GrundDerFahrt, Zaehler"_s),
        QStringList({u"A1 1000"_s, u"B1 1050"_s, u"B2 1150"_s, u"C1 1100"_s, u"C2 1200"_s, u"D1 1150"_s,
                     u"D2 1250"_s}));
    EXPECT_EQ(selected(u"SELECT DISTINCT Status FROM FAHRT WHERE Fahrzeug_id = 1"_s), QStringList{u"2"_s});
    EXPECT_FALSE(journeys[3].Save(errors)); // somebody still has the old ones
}

TEST_F(Readings, OfTheNextJourneyAloneFollow)
{
    ASSERT_TRUE(change(1, 1130, Folgefahrten::NurNaechste)) << said();
    ASSERT_TRUE(change(3, 1250, Folgefahrten::NurNaechste)) << said();
    EXPECT_THAT(chain(1),
                ElementsAre(u"A 1000-1050"_s, u"B 1050-1130"_s, u"C 1130-1150"_s, u"D 1150-1250"_s));
}

TEST_F(Readings, AreCorrectedAllOrNotAtAll)
{
    using enum Folgefahrten;
    for (const auto following : {NurNaechste, Alle})
        EXPECT_THAT(
            refusals(1, 1050, following),
            ElementsAre(u"Der neue Ankunft-km-Stand (1050) ist kleiner als der Abfahrt-km-Stand (1050)!"_s));
    EXPECT_THAT(refusals(3, 10'000'000, Alle), ElementsAre(u"Der Ankunft-km-Stand ist zu hoch!"_s));
    EXPECT_THAT(
        refusals(0, 1100, NurNaechste),
        ElementsAre(u"Der neue Ankunft-km-Stand (1100) ist größer oder gleich dem Ankunft-km-Stand (1100) "
                    "der nachfolgenden Fahrt!"_s,
                    notChanged));

    const auto markAndRefuse = [&](bool printed) {
        ASSERT_TRUE(cFahrt::SetGedruckt(context, {std::make_shared<cFahrt>(journeys[2])}, printed, errors));
    };
    markAndRefuse(true);
    EXPECT_THAT(refusals(0, 1060, Alle),
                ElementsAre(u"Eine oder mehrere Fahrten sind als gedruckt markiert und können nicht geändert "
                            "werden!"_s,
                            notChanged));
    EXPECT_THAT(
        refusals(1, 1110, NurNaechste),
        ElementsAre(u"Die nachfolgende Fahrt ist als gedruckt markiert und kann nicht geändert werden!"_s,
                    notChanged));
    EXPECT_THAT(refusals(2, 1160, Alle),
                ElementsAre(u"Fahrten mit dem Status 'Gedruckt' können nicht geändert werden."_s));
    markAndRefuse(false);

    putIntoTrip(journeys[3]);
    EXPECT_THAT(
        refusals(0, 1060, Alle),
        ElementsAre(u"Eine oder mehrere Fahrten sind bereits einer Reise zugeordnet und können nicht mehr "
                    "geändert werden!"_s,
                    notChanged));
    EXPECT_THAT(refusals(2, 1160, NurNaechste),
                ElementsAre(u"Die Fahrt ist bereits einer Reise zugeordnet."_s, notChanged));
    EXPECT_THAT(refusals(3, 1260, Alle), ElementsAre(u"Die Fahrt ist bereits einer Reise zugeordnet."_s));

    execute(u"UPDATE FAHRT SET KmStandAbfahrt = 1101 WHERE GrundDerFahrt = 'C'"_s); // a gap of older files
    for (const auto following : {NurNaechste, Alle})
        EXPECT_THAT(refusals(1, 1110, following),
                    ElementsAre(u"Die nachfolgende Fahrt konnte nicht geladen werden!"_s, notChanged));
}
