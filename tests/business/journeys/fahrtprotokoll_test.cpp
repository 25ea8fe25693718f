#include "logbook.h"

using testing::ElementsAre;

namespace {

struct JourneyLog : Logbook {
    void correct(cFahrt &journey, const QString &reason)
    {
        journey.grundderfahrt = reason;
        EXPECT_TRUE(journey.Save(errors)) << said();
    }
    // Each entry as vehicle, number, counter and reason; the journeys themselves have no counter.
    QStringList listed(const Dictionary &search = {})
    {
        QStringList lines;
        for (const auto &entry : cFahrtProtokoll::GetListFahrtProtokoll(context, errors, search)) {
            const auto version = std::dynamic_pointer_cast<cFahrtProtokoll>(entry);
            EXPECT_EQ(entry->status == cFahrt::Protokoll, version != nullptr);
            lines << u"%1/%2%3 %4"_s.arg(entry->fahrzeug.key())
                         .arg(entry->fahrt_id)
                         .arg(version ? u"."_s + QString::number(version->zaehler) : QString(),
                              entry->grundderfahrt);
        }
        EXPECT_TRUE(errors.isEmpty()) << said();
        return lines;
    }
};

} // namespace

TEST_F(JourneyLog, KeepsEveryVersionBeforeACorrection)
{
    cFahrt first = add(1, u"A"_s);
    add(1, u"X"_s);
    add(2, u"Y"_s);
    execute(u"INSERT INTO KOSTENSTELLE (Firma_id, Name) VALUES (1, 'Bau')"_s);
    first.notizen = u"unwichtig"_s;
    first.kostenstelle = u"Bau"_s;
    ASSERT_TRUE(first.Save(errors));
    EXPECT_EQ(first.status, cFahrt::Erfasst);
    EXPECT_EQ(listed().size(), 3);

    correct(first, u"B"_s);
    EXPECT_EQ(first.status, cFahrt::Geaendert);
    correct(first, u"b"_s);
    correct(first, u"b"_s);
    EXPECT_THAT(listed(), ElementsAre(u"1/1.1 A"_s, u"1/1.2 B"_s, u"1/1 b"_s, u"1/2 X"_s, u"2/1 Y"_s));

    // The version is the stored row, whatever became of the vehicle since; its counter is that of its
    // vehicle.
    const auto versions = list<cFahrtProtokoll>(context, errors);
    EXPECT_EQ(versions[0].notizen, u"unwichtig"_s);
    EXPECT_EQ(versions[0].kostenstelle, u"Bau"_s);
    EXPECT_EQ(versions[0].datumvon, first.datumvon);
    first.fahrzeug = 2;
    ASSERT_TRUE(first.Save(errors, false)) << said();
    EXPECT_THAT(list<cFahrtProtokoll>(context, errors).back().zaehler, 3);

    // A journey that was removed stays so.
    first.status = cFahrt::Entfernt;
    first.grundderfahrt = u"C"_s;
    ASSERT_TRUE(first.Save(errors, false)) << said();
    EXPECT_EQ(first.status, cFahrt::Entfernt);
}

// Whichever of them is the only one that was changed.
TEST_F(JourneyLog, KeepsAllThatTheTaxOfficeWantsToKnow)
{
    const struct {
        QString column;
        std::function<void(cFahrt &)> correct;
    } cases[] = {
        {u"Art"_s, [](cFahrt &f) { f.art = cFahrt::Privat; }},
        {u"DatumVon"_s, [](cFahrt &f) { f.datumvon = f.datumvon.addSecs(-600); }},
        {u"DatumBis"_s, [](cFahrt &f) { f.datumbis = f.datumbis.addSecs(600); }},
        {u"KmStandAnkunft"_s, [](cFahrt &f) { f.kmstandankunft += 5; }},
        {u"PersNr_id"_s, [](cFahrt &f) { f.fahrer = u"8"_s; }},
        {u"PersName"_s, [](cFahrt &f) { f.fahrerName = u"Blau, Max"_s; }},
        {u"FahrstrStartOrt"_s, [](cFahrt &f) { f.strecke.start.ort = u"Baden"_s; }},
        {u"FahrstrZielOrt"_s, [](cFahrt &f) { f.strecke.ziel.ort = u"Thun"_s; }},
        {u"FahrstrZielStrasse"_s, [](cFahrt &f) { f.strecke.ziel.strasse = u"Weg 2"_s; }},
        {u"Zwischenziel"_s,
         [](cFahrt &f) {
             f.strecke.zwischenziel = {{u"5000"_s, u"Aarau"_s, {}, {}}};
         }},
    };
    cFahrt journey = add(1, u"A"_s);
    size_t kept = 0;
    for (const auto &c : cases) {
        SCOPED_TRACE(c.column.toStdString());
        const cFahrt before = journey;
        c.correct(journey);
        ASSERT_TRUE(journey.Save(errors)) << said();
        const auto versions = list<cFahrtProtokoll>(context, errors);
        ASSERT_EQ(versions.size(), ++kept);
        EXPECT_FALSE(versions.back().differences(before).contains(c.column));
    }
}

TEST_F(JourneyLog, IsNeverWithoutTheCorrectionNorTheCorrectionWithoutIt)
{
    cFahrt stored = add(1, u"A"_s);
    {
        Transaction transaction(context.GetDB(), errors);
        correct(stored, u"B"_s);
    }
    EXPECT_THAT(listed(), ElementsAre(u"1/1 A"_s));

    execute(u"ALTER TABLE FAHRTPROTOKOLL RENAME TO WEG"_s);
    EXPECT_FALSE(stored.Save(errors));
    EXPECT_TRUE(said().find("Das Fahrt-Protokoll konnte nicht angelegt werden!") != std::string::npos)
        << said();
    stored.grundderfahrt = u"A"_s;
    stored.notizen = u"Doch nicht"_s;
    ASSERT_TRUE(stored.Save(errors)) << said();
    ASSERT_TRUE(stored.Load(stored.GetRowID(), errors));
    EXPECT_EQ(stored.grundderfahrt, u"A"_s);
    EXPECT_EQ(stored.status, cFahrt::Erfasst); // it is what it was, without an earlier version
}

TEST_F(JourneyLog, IsNotInheritedByTheNextJourney)
{
    add(1, u"A"_s);
    add(2, u"Y"_s);
    cFahrt last = add(1, u"B"_s);
    correct(last, u"C"_s);
    ASSERT_TRUE(last.Delete(errors)) << said();
    add(1, u"D"_s);
    EXPECT_THAT(listed(), ElementsAre(u"1/1 A"_s, u"1/3 D"_s, u"2/1 Y"_s));
}

TEST_F(JourneyLog, CantBeChanged)
{
    cFahrt stored = add(1, u"A"_s);
    correct(stored, u"B"_s);
    cFahrtProtokoll version = list<cFahrtProtokoll>(context, errors).front();
    version.grundderfahrt = u"gefälscht"_s;
    EXPECT_FALSE(version.Save(errors));
    EXPECT_FALSE(version.Save(errors, false));
    EXPECT_FALSE(version.Delete(errors, false));
    EXPECT_FALSE(cFahrtProtokoll(context).Save(errors, false));
    errors.clear();
    EXPECT_THAT(listed(), ElementsAre(u"1/1.1 A"_s, u"1/1 B"_s));

    // Only whether it was printed, together with the journeys.
    const auto all = cFahrtProtokoll::GetListFahrtProtokoll(context, errors);
    ASSERT_TRUE(cFahrt::SetGedruckt(context, all, true, errors)) << said();
    EXPECT_EQ(listed({{u"statusDruck"_s, 2}}).size(), 2);
    execute(u"ALTER TABLE FAHRT RENAME TO WEG"_s);
    EXPECT_FALSE(cFahrt::SetGedruckt(context, all, false, errors));
    EXPECT_TRUE(list<cFahrtProtokoll>(context, errors).front().gedruckt);
}

TEST_F(JourneyLog, IsListedWithTheJourneysThatAreSearchedFor)
{
    cFahrt moved = add(1, u"Messe's"_s); // in May
    moved.datumvon = mDateTime::moment({2024, 6, 30}, QTime(23, 0));
    moved.datumbis = moved.datumvon.addSecs(7200);
    correct(moved, u"Kunde"_s);
    cFahrt other = next(2, u"Kunde"_s);
    other.datumvon = other.datumbis = mDateTime::moment({2024, 7, 1});
    ASSERT_TRUE(other.Save(errors)) << said();
    other.kmstandabfahrt = 1010;
    correct(other, u"Kunde"_s);
    ASSERT_TRUE(other.Entfernen(errors)) << said();

    const auto within = [](QDate von, QDate bis) { return Dictionary{{u"p1Von"_s, von}, {u"p1Bis"_s, bis}}; };
    EXPECT_THAT(listed(within({2024, 6, 1}, {2024, 6, 30})), ElementsAre(u"1/1.1 Messe's"_s, u"1/1 Kunde"_s));
    EXPECT_THAT(listed({{u"fahrzeuge"_s, QVariant::fromValue(QList<RowId>{2, 3})}}),
                ElementsAre(u"2/1.1 Kunde"_s, u"2/1 Kunde"_s));
    EXPECT_EQ(listed({{u"art"_s, 1}}).size(), 4);
    EXPECT_THAT(listed({{u"subSearch"_s, u"kunde"_s}}).size(), 4);

    // No journey fits, but what one was before its correction does.
    EXPECT_THAT(listed(within({2024, 5, 1}, {2024, 5, 31})), ElementsAre(u"1/1.1 Messe's"_s));
    EXPECT_THAT(listed({{u"grund"_s, u"e's"_s}}), ElementsAre(u"1/1.1 Messe's"_s));
    EXPECT_THAT(listed({{u"subSearch"_s, u"0100"_s}}).size(), 2); // a reading of the odometer
    EXPECT_THAT(listed({{u"subSearch"_s, u"2024-05"_s}}), ElementsAre(u"1/1.1 Messe's"_s));
    EXPECT_THAT(listed({{u"art"_s, 2}}).size(), 0);
}
