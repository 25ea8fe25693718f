#include "business/firm/vorgaben.h"
#include "business/trips/neuereise.h"
#include "business/trips/reisevorlage.h"
#include "trips.h"

using mDateTime::moment;

namespace {

struct NewTrips : Trips {
    cVorgaben defaults{context};

    NewTrips()
    {
        defaults.firma_id = 1;
        defaults.reisekostenAllg.fahrerPersNr = u"P-1"_s;
        execute(u"UPDATE FAHRER SET PauschaleKilometergeld = 11, PauschaleUebernachtung = 22, "
                "PauschaleVerpflegung = 33, Status = 1, Ort = 'Bern', Strasse = 'Ring', Strasse_Nr = '5'"_s);
    }
    cReise start()
    {
        EXPECT_TRUE(defaults.Save(errors)) << said();
        iCurrentFirm::ClearCache();
        cReise trip(context);
        setVorgaben(trip);
        return trip;
    }
    void earlier(const QString &number, const QString &traveller, const QDateTime &from, const QDateTime &to)
    {
        execute(
            u"INSERT INTO REISE (Firma_id, Reise_id, PersNr_id, DatumVon, DatumBis) VALUES (1, %1, '%2', '%3', '%4')"_s
                .arg(number, traveller, mDateTime::GetSQLDateTime(from), mDateTime::GetSQLDateTime(to)));
    }
};

} // namespace

TEST_F(NewTrips, BeginWithTheFirmsDefaults)
{
    defaults.reisekostenAllg.startAdresse = true;
    defaults.reisekostenAllg.standardBerechnung = cVorgabenAllgemein::Kombiniert;
    cReise trip = start();
    EXPECT_EQ(trip.fahrer.key() + u' ' + trip.fahrerName, u"P-1 Muster, Anna");
    EXPECT_EQ(trip.fahrerStatus, cFahrer::Unternehmer);
    EXPECT_EQ(trip.kilometergeld.satz, 11); // the traveller's own rates
    EXPECT_EQ(trip.uebernachtung.satz, 22);
    EXPECT_EQ(trip.verpflegung.satz, 33);
    EXPECT_EQ(trip.modusUEKosten, cReise::Kombiniert);
    EXPECT_EQ(trip.strecke.start, (cAdresse{{}, u"Bern"_s, u"Ring 5"_s}));

    execute(u"INSERT INTO KOSTENSTELLE (Firma_id, Name) VALUES (1, 'Vertrieb')"_s);
    cReiseVorlage source(context);
    source.firma_id = 1;
    source.vorlagetext = u"Messe"_s;
    source.grund = u"Besuch"_s;
    source.kostenstelle = u"Vertrieb"_s;
    source.art = cReise::Ausland;
    source.ziellandID = 3;
    source.strecke.ziel.ort = u"Mailand"_s;
    ASSERT_TRUE(source.Save(errors)) << said();
    defaults.reisekostenAllg.vorlageText = u"Messe"_s;
    trip = start();
    EXPECT_EQ(trip.art, cReise::Ausland);
    EXPECT_EQ(trip.ziellandID, 3);
    EXPECT_EQ(trip.strecke, source.strecke);
    EXPECT_EQ(trip.grundderreise + u' ' + trip.kostenstelle, u"Besuch Vertrieb");
}

TEST_F(NewTrips, AreDatedAfterEarlierOnes)
{
    const QDateTime begin = moment(first, QTime(20, 0)), end = moment(first.addDays(2), QTime(17, 30));
    earlier(u"1"_s, u"P-1"_s, begin.addDays(-9), end.addDays(-9));
    earlier(u"2"_s, u"P-2"_s, begin, end);

    defaults.reisekostenAllg.startDatum = cVorgabenAllgemein::AnkunftDerLetzten; // of this traveller
    EXPECT_EQ(start().datumvon, end.addDays(-9));

    defaults.reisekostenAllg.startDatum = cVorgabenAllgemein::Morgen;
    const cReise trip = start();
    EXPECT_EQ(trip.datumvon, moment(end.date().addDays(1), QTime(20, 0)));
    EXPECT_EQ(trip.datumbis, trip.datumvon); // and not before it begins
}
