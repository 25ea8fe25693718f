#include "business/journeys/neuefahrt.h"

#include "business/firm/vorgaben.h"
#include "business/journeys/fahrtvorlage.h"
#include "business/vehicles/fahrer.h"
#include "logbook.h"

using mDateTime::moment;

namespace {

struct NewJourneys : Logbook {
    cVorgaben defaults{context};
    cVorgabenAllgemein &wanted = defaults.fahrtenbuchAllg;

    NewJourneys()
    {
        defaults.firma_id = 1;
        execute(u"UPDATE FAHRER SET Ort = 'Bern', Strasse = 'Ring', Strasse_Nr = '5'"_s);
        iCurrentFirm::ClearCache();
    }
    cFahrt start(bool nachEingabe = false)
    {
        cFahrt journey(context);
        journey.firma_id = 1;
        setVorgaben(journey, *cFahrzeug::GetObject(context, errors, 1), nachEingabe);
        return journey;
    }
    cFahrt startWithDefaults(bool nachEingabe = false)
    {
        EXPECT_TRUE(defaults.Save(errors)) << said();
        iCurrentFirm::ClearCache();
        return start(nachEingabe);
    }
};

} // namespace

TEST_F(NewJourneys, TheFirstOneStartsTheLogbook)
{
    const cFahrt journey = start();
    EXPECT_EQ(journey.kmstandabfahrt, 1000);
    EXPECT_EQ(journey.kennzeichen, u"ZH 1"_s);
    EXPECT_EQ(journey.datumvon, moment(QDate(2023, 1, 1)));
    EXPECT_EQ(journey.datumbis, journey.datumvon);
    EXPECT_EQ(journey.art, cFahrt::Dienstlich);
}

TEST_F(NewJourneys, TheNextOneDepartsAtTheLastReading)
{
    const cFahrt last = add(1, u"Besuch"_s);
    const cFahrt journey = start();
    EXPECT_EQ(journey.kmstandabfahrt, 1050);
    EXPECT_EQ(journey.kmstandankunft, 0);
    EXPECT_EQ(journey.datumvon.date(), mDateTime::GetCurrentDate());
    EXPECT_FALSE(journey.fahrer.isSet());
    EXPECT_EQ(journey.strecke.start, last.strecke.ziel);
    EXPECT_EQ(start(true).datumvon, last.datumbis);
    EXPECT_EQ(startWithDefaults(true).datumvon, last.datumbis) << "also when the firm wants the present day";
    EXPECT_EQ(startWithDefaults().datumvon.date(), mDateTime::GetCurrentDate());
}

TEST_F(NewJourneys, TheFirmDecidesWhereAndWhenItStarts)
{
    const cFahrt last = add(1, u"Besuch"_s);
    wanted.fahrerPersNr = u"8"_s;
    wanted.startAdresse = true;
    wanted.startpunktSetzen = false;
    wanted.startDatum = cVorgabenAllgemein::Morgen;
    cFahrt journey = startWithDefaults();
    EXPECT_EQ(journey.fahrerName, u"Blau, Max"_s);
    EXPECT_EQ(journey.strecke.start, (cAdresse{{}, u"Bern"_s, u"Ring 5"_s}));
    EXPECT_EQ(journey.datumvon, last.datumvon.addDays(1));
    EXPECT_EQ(journey.datumbis, last.datumbis.addDays(1));

    execute(u"INSERT INTO KOSTENSTELLE (Firma_id, Name) VALUES (1, 'Verwaltung')"_s);
    cFahrtVorlage source(context);
    source.firma_id = 1;
    source.vorlagetext = u"Zur Bank"_s;
    source.fahrer = u"7"_s;
    source.art = cFahrt::Privat;
    source.kmgefahren = 38;
    source.grund = u"Einzahlung"_s;
    source.kostenstelle = u"Verwaltung"_s;
    source.strecke.start.ort = u"Thun"_s;
    ASSERT_TRUE(source.Save(errors)) << said();
    wanted.vorlageText = u"Zur Bank"_s;
    wanted.startDatum = cVorgabenAllgemein::AnkunftDerLetzten;
    journey = startWithDefaults();
    EXPECT_EQ(journey.fahrerName, u"Rot, Eva"_s);
    EXPECT_EQ(journey.art, cFahrt::Privat);
    EXPECT_EQ(journey.kmstandankunft, 1088);
    EXPECT_EQ(journey.grundderfahrt + u' ' + journey.kostenstelle, u"Einzahlung Verwaltung");
    EXPECT_EQ(journey.strecke, source.strecke);
    EXPECT_EQ(journey.datumvon, last.datumbis);

    wanted.startpunktSetzen = true;
    EXPECT_EQ(startWithDefaults().strecke.start, last.strecke.ziel);
}

TEST_F(NewJourneys, ACopyFollowsTheLastOne)
{
    const cFahrt first = add(1, u"Besuch"_s);
    add(1, u"Rückweg"_s);
    cFahrt copy(context);
    ASSERT_TRUE(copy.Duplicate(first.GetRowID(), errors)) << said();
    setKopie(copy);
    EXPECT_EQ(copy.kmstandabfahrt, 1100);
    EXPECT_EQ(copy.kmstandankunft, 1150);
}
