#include "business/trips/abrechnungkum.h"
#include "business/trips/reisesaetze.h"
#include "swissfirm.h"

using testing::ElementsAre;

namespace {

struct SettlementOfTrips : SwissFirm {
    AbrechnungslisteKum sum;
    double payouts = 0;

    void add(const cReise &trip)
    {
        const Reisekostenabrechnung result = computed(trip);
        sum.add(trip, result, *ofFirm<Reisesaetze>(context, errors));
        payouts += result.auszahlung;
    }
};

} // namespace

TEST_F(SettlementOfTrips, AddsWhatIsOfTheSameKind)
{
    const QDate day(2024, 5, 6);
    EXPECT_TRUE(sum.GetRows().empty());

    cReise first = trip(day, day.addDays(1));
    first.tagespauschalen[0].verpflegung = u"F"_s;
    first.vorschuss.push_back({.erhalten = {.betragSW = 10000}});
    receipt(first, u"Taxi Arbeitnehmer/in"_s, 1000, day).zahlungsart = u"Firmenkarte"_s;
    receipt(first, u"Taxi Arbeitnehmer/in"_s, 1081, day, u"N81"_s);
    receipt(first, u"Taxi Arbeitnehmer/in"_s, 5555, day).keinBeleg = true;
    receipt(first, u"Bewirtungskosten"_s, 5000, day).bewPersonen = u"Meier"_s;
    add(first);
    cReise second = trip(day, day);
    second.fahrerStatus = 1;
    receipt(second, u"Taxi Arbeitnehmer/in"_s, 500, day).zahlungsart = u"Firmenkarte"_s;
    receipt(second, u"Bewirtungskosten"_s, 4000, day).bewPersonen = u"Keller"_s;
    receipt(second, u"Verpflegung Hotel Arbeitnehmer/in"_s, 2000, day);
    add(second);
    cReise receiptsOnly = trip(day, day);
    receiptsOnly.art = cReise::NurBelege;
    receipt(receiptsOnly, u"Taxi Arbeitnehmer/in"_s, 200, day);
    add(receiptsOnly);

    const auto rows = sum.GetRows();
    EXPECT_THAT(textOf(rows),
                ElementsAre(u"Betrag Pauschalen 180.00", u"Übernachtung (Inland) 90.00",
                            u"Verpflegung (Inland) 90.00", u"Betrag Belege 137.81", u"Taxi steuerfrei 17.00",
                            u"Taxi N81 10.81", u"Bewirtungskosten steuerfrei 90.00",
                            u"Verpflegung Hotel steuerfrei 20.00", u"Betrag Kürzungen -26.00",
                            u"Kürzung Verpflegung Pauschal -6.00",
                            u"Kürzung Verpflegung Hotel (steuerfrei) -20.00", u"Summe Reisekosten 291.81",
                            u"zu verrechnender Vorschuss -100.00", u"Abzüge -15.00",
                            u"Zahlung Firma (Firmenkarte) -15.00", u"Auszahlung 176.81"));
    EXPECT_EQ(rows.back().summeSW, payouts);
    EXPECT_EQ(rows[6].zusatz, u"Bew. Pers: Meier, Keller");

    // The account of employees has a tax rate, that of entrepreneurs has none.
    EXPECT_EQ(rows[2].steuerSatz, u"<div>");
    EXPECT_EQ(rows[2].steuerBetrag, 450); // of 60.00
    EXPECT_EQ(rows[11].steuerBetrag, 450 + 81);
}

// What was paid for them was taxed already.
TEST_F(SettlementOfTrips, HasNoTaxInTheFlatRatesOfTickets)
{
    const QDate day(2024, 5, 6);
    cReise byTrain = trip(day, day);
    receipt(byTrain, u"ÖV-Verkehr Arbeitnehmer/in"_s, 4000, day, u"N81"_s).belegArt = 6;
    add(byTrain);
    const cAbrechnungsliste flat = sum.GetRows()[2];
    EXPECT_EQ(flat.art + flat.steuerSatz, u"Öffentlicher Verkehr-");
    EXPECT_EQ(flat.summeSW, 1500);
    EXPECT_EQ(flat.steuerBetrag, 0);
}
