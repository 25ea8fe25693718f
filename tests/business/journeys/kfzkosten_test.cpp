#include "business/journeys/kfzkosten.h"
#include "business/vehicles/fahrzeug.h"
#include "logbook.h"

using testing::ElementsAre;

namespace {

struct VehicleCosts : Logbook {
    VehicleCosts()
    {
        execute(u"INSERT INTO KONTO (Firma_id, Typ, Gruppe, Bezeichnung, Nummer) VALUES "
                "(1, 0, 3, 'Benzin', 630), (1, 0, 3, 'Pflege', 631)"_s);
        // Their rows aren't their numbers, and they share a plate.
        execute(u"DELETE FROM FAHRZEUG"_s);
        execute(u"INSERT INTO FAHRZEUG (_rowid, Firma_id, Fahrzeug_id, Kennzeichen, Typ, AnfangKmStand) "
                "VALUES (11, 1, 2, 'ZH 1', 'Panda', 1000), (2, 1, 11, 'ZH 1', '', 1000), "
                "(3, 1, 3, 'ZH 3', '', 1000)"_s);
        firmsChanged();
    }
    void drive(RowId vehicle, const QString &reason, const QList<std::pair<QString, double>> &costs,
               const QDate &day = {2024, 5, 6})
    {
        cFahrt journey = next(vehicle, reason);
        for (const auto &[type, amount] : costs) {
            const auto cost = receipt({}, amount);
            cost->belegtext = type;
            cost->datum = day;
            journey.belege.push_back(cost);
        }
        ASSERT_TRUE(journey.Save(errors)) << said();
    }
    // Each group and its balance.
    QStringList evaluated(const Auswertungsfilter &filter)
    {
        QStringList lines;
        const auto tree = cKfzKosten::GetListAuswertung(context, errors, filter);
        tree->walk([&](cTreeList &node) {
            if (!node.IsRoot())
                lines << node.itemText + u' ' + QString::number(static_cast<Saldenzeile &>(node).saldo);
            return true;
        });
        EXPECT_TRUE(errors.isEmpty()) << said();
        return lines;
    }
};

} // namespace

TEST_F(VehicleCosts, AreThoseOfTheirOwnJourneys)
{
    drive(2, u"Messe"_s, {{u"Benzin"_s, 8000}, {u"Taxi"_s, 999}, {u"Pflege"_s, 500}});
    drive(2, u"Kunde"_s, {{u"benzin"_s, 1000}}, {2023, 12, 31}); // by the day of the receipt
    drive(11, u"Kunde"_s, {{u"Benzin"_s, 70}, {u"Benzin"_s, -70}});
    drive(3, u"Kunde"_s, {{u"Taxi"_s, 999}});
    saved({}, 5); // of no journey

    execute(u"UPDATE FAHRZEUG SET Historisch = 1 WHERE _rowid = 11"_s);

    Auswertungsfilter filter{.von = {2024, 1, 1}, .bis = {2024, 12, 31}};
    const QString old = u"ZH 1, Panda (historisch)"_s;
    EXPECT_THAT(evaluated(filter),
                testing::UnorderedElementsAre(old + u" 8500"_s, u"Benzin 8000"_s, u"Pflege 500"_s,
                                              u"ZH 1 0"_s, u"Benzin 0"_s));
    filter.fahrten = {{u"fahrzeugID"_s, u"11"_s}};
    EXPECT_THAT(evaluated(filter), ElementsAre(old + u" 8500"_s, u"Benzin 8000"_s, u"Pflege 500"_s));
    // The filter of a page keeps the end of the last period when it shows all years.
    filter.von = filter.bis = {};
    filter.fahrten.set(u"p1Von"_s, QDate(2020, 1, 1));
    filter.fahrten.set(u"p1Bis"_s, QDate(2020, 12, 31));
    EXPECT_THAT(evaluated(filter), ElementsAre(old + u" 9500"_s, u"Benzin 9000"_s, u"Pflege 500"_s));

    filter.fahrten.set(u"grund"_s, u"kund"_s);
    EXPECT_THAT(evaluated(filter), ElementsAre(old + u" 1000"_s, u"benzin 1000"_s));
    filter.fahrten.set(u"art"_s, 2); // private
    EXPECT_THAT(evaluated(filter), testing::IsEmpty());
}

TEST_F(VehicleCosts, AreReadWhenAGroupIsOpen)
{
    drive(3, u"Messe"_s, {{u"Benzin"_s, 8000}, {u"Benzin"_s, 200}, {u"Pflege"_s, 500}});
    const auto tree = cKfzKosten::GetListAuswertung(context, errors, {});
    EXPECT_TRUE(tree->readEntries(errors));
    EXPECT_EQ(tree->GetNumberOfElements(), 4);
    tree->GetChildAt(0).isExpanded = true;
    cTreeList &petrol = tree->GetNode({0, 0});
    petrol.isExpanded = true;
    EXPECT_TRUE(tree->readEntries(errors) && tree->readEntries(errors));
    ASSERT_EQ(petrol.count(), 2);
    EXPECT_EQ(tree->GetNumberOfElements(), 6);
    const auto &first = static_cast<Saldenzeile &>(petrol.GetChildAt(0));
    EXPECT_EQ(first.grundDerFahrt, u"Messe"_s);
    EXPECT_EQ(first.fahrt_id, 1);
    EXPECT_EQ(first.fahrtVon.date(), QDate(2024, 5, 1));

    // Who can't read them sees no empty group.
    cTreeList &care = tree->GetNode({0, 1});
    care.isExpanded = true;
    execute(u"ALTER TABLE BELEG RENAME TO ELSEWHERE"_s);
    EXPECT_FALSE(tree->readEntries(errors));
    EXPECT_FALSE(care.isExpanded);
    EXPECT_EQ(errors.size(), 1);
    execute(u"ALTER TABLE ELSEWHERE RENAME TO BELEG"_s);
    care.isExpanded = true;
    EXPECT_TRUE(tree->readEntries(errors));
    EXPECT_EQ(care.count(), 1);
}
