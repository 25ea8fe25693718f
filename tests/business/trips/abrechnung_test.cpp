/*
 * Turns a trip into its settlement and checks the views of it: the statement by day, the report by
 * group and the list of bookings. The tests build a trip from days, receipts, advances and vehicle
 * data, change some of it and let the fixture's helpers compute the result and put it into text.
 * Amounts are in cents, which the texts show with two decimals. The bookings before the payout
 * have to add up to the payout.
 */
#include "business/vehicles/fahrzeug.h"
#include "swissfirm.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A trip from Monday to Wednesday has three days of meals but two nights, as the last day has
// none.
const QDate monday(2024, 5, 6), tuesday(2024, 5, 7), wednesday(2024, 5, 8);
const QString taxi = u"Taxi Arbeitnehmer/in"_s;
const QString hotel = u"Übernachtung effektiv Arbeitnehmer/in"_s;
const QString hotelMeals = u"Verpflegung Hotel Arbeitnehmer/in"_s;
const QString ticket = u"ÖV-Verkehr Arbeitnehmer/in"_s;
const QString ownReceipt = u"Eigenbeleg"_s;

struct Settlement : SwissFirm {
    QStringList statement(const cReise &trip) { return textOf(computed(trip).reisekosten); }
    QStringList missing(const cReise &trip)
    {
        QStringList messages;
        for (const auto &[code, message] : computed(trip).fehlendeSaetze)
            messages << message.toString();
        return messages;
    }
};

} // namespace

TEST_F(Settlement, FollowsFromDaysReceiptsAndAdvances)
{
    cReise t = trip(monday, wednesday);
    t.kostenstelle = u"Vertrieb"_s;
    // Breakfast and lunch were provided on Tuesday, which takes 6.00 and 12.00 off that day's
    // 30.00.
    t.tagespauschalen[1].verpflegung = u"FM"_s;
    t.vorschuss.push_back({.erhalten = {.betragSW = 20000}, .zurueck = {.betragSW = 5000}});
    receipt(t, taxi, 1081, monday, u"N81"_s).belegNr = u"T-7"_s;
    // A ride on the firm's card is a cost of the trip, but is taken off again before the payout.
    receipt(t, taxi, 2000, tuesday).zahlungsart = u"Firmenkarte"_s;

    const Reisekostenabrechnung result = computed(t);
    EXPECT_THAT(textOf(result.reisekosten),
                ElementsAre(u"6.5. Verpflegung pauschal 30.00", u"6.5. Übernachtung pauschal 90.00",
                            u"6.5. Beleg Taxi 10.81", u"7.5. Verpflegung pauschal 30.00",
                            u"7.5. Kürzung Frühstück pauschal -6.00",
                            u"7.5. Kürzung Mittagessen pauschal -12.00", u"7.5. Übernachtung pauschal 90.00",
                            u"7.5. Beleg Taxi 20.00", u"8.5. Verpflegung pauschal 30.00"));
    // Flat rates of 270.00 and receipts of 30.81 less 18.00 make 282.81. Of the advance 200.00 -
    // 50.00 = 150.00 are still open; less these and the firm's 20.00, the traveller gets 112.81.
    EXPECT_THAT(textOf(result.abrechnungsliste),
                ElementsAre(u"Betrag Pauschalen 270.00", u"Übernachtung (Inland) 180.00",
                            u"Verpflegung (Inland) 90.00", u"Betrag Belege 30.81",
                            u"Taxi (Beleg-Nr. T-7) 10.81", u"Taxi 20.00", u"Betrag Kürzungen -18.00",
                            u"Kürzung Verpflegung Pauschal -18.00", u"Summe Reisekosten 282.81",
                            u"zu verrechnender Vorschuss -150.00", u"Abzüge -20.00",
                            u"Zahlung Firma (Firmenkarte) -20.00", u"Auszahlung 112.81"));
    EXPECT_THAT(textOf(result.buchungsliste),
                ElementsAre(u"UPI00000 6101 Übernachtung Pauschal (Inland) 180.00",
                            u"VPI02000 6102 Verpflegung Pauschal (Inland) 90.00",
                            u"BEL12000T-7 6001 Taxi, BelegNr. T-7 10.81", u"BEL12001 6001 Taxi 20.00",
                            u"KUR13000 6102 Kürzung Verpflegung Pauschal -18.00",
                            u"VOR15400 1098 zu verrechnender Vorschuss -150.00",
                            u"ABZ16200 1020 Abzug Firmenkarte -20.00", u"AUS17300 1099 Auszahlung 112.81"));
    EXPECT_EQ(result.auszahlung, 11281);
    EXPECT_THAT(missing(t), IsEmpty());

    // The tax is in the amounts, and each group shows that of its rows.
    EXPECT_DOUBLE_EQ(result.abrechnungsliste[3].steuerBetrag, 81);
    // The ride for 10.81 at 8.1 % holds 0.81 of tax, and no other row has any, so the total
    // contains the same 81.
    EXPECT_DOUBLE_EQ(result.abrechnungsliste[8].nettoBetrag(), 28281 - 81);

    // Flat rates are booked on the last day, with no tax and the trip's cost centre; a receipt
    // keeps its own day and rate.
    const cBuchungsliste &flat = result.buchungsliste[0], &taxiBooking = result.buchungsliste[2];
    EXPECT_EQ(flat.datum, wednesday);
    EXPECT_EQ(flat.gruppe + flat.waehrung + flat.steuerSatz + flat.kostenstelle1, u"RKCHF-Vertrieb");
    EXPECT_EQ(taxiBooking.datum, monday);
    EXPECT_EQ(taxiBooking.steuerSatz, u"N81");
}

// Accounting knows a receipt by its booking alone.
TEST_F(Settlement, BookingsSayWhatTheirReceiptSays)
{
    cReise t = trip(monday, tuesday);
    cBeleg &ride = receipt(t, taxi, 2000, monday);
    ride.belegNr = u"T-17"_s;
    ride.summeSW = 1880;
    ride.waehrung = u"EUR"_s;
    ride.kurs = 106.4;
    ride.faktor = 100;
    ride.kostenstelle = u"Messe"_s;
    // ride refers to the receipt inside the trip, so what is changed later counts when booked()
    // computes again. The trip needs a receipt for this, since booked() takes what find() gives.
    const auto booked = [&] {
        const std::vector<cBuchungsliste> lines = computed(t).buchungsliste;
        return *std::ranges::find(lines, cBuchungsliste::Beleg, &cBuchungsliste::kostenArt);
    };
    const cBuchungsliste line = booked();
    EXPECT_EQ(line.belegNr, ride.belegNr);
    EXPECT_EQ(std::pair(line.gruppe, line.gruppeNr), std::pair(ride.gruppe(), 17));
    EXPECT_EQ(std::pair(line.summeSW, line.summeFW), std::pair(1880., 2000.));
    EXPECT_EQ(std::tuple(line.waehrung, line.kurs, line.faktor), std::tuple(u"EUR"_s, 106.4, 100));
    // The receipt's cost centre comes first while the trip has none. Once the trip has one, the
    // receipt's moves to the second place, and it is left out there if both are the same apart
    // from letter case.
    EXPECT_EQ(line.kostenstelle1 + u'/' + line.kostenstelle2, u"Messe/");
    t.kostenstelle = u"Vertrieb"_s;
    EXPECT_EQ(booked().kostenstelle1 + u'/' + booked().kostenstelle2, u"Vertrieb/Messe");
    ride.kostenstelle = u"vertrieb"_s;
    EXPECT_EQ(booked().kostenstelle2, QString());
}

TEST_F(Settlement, MealsArePaidByTheDay)
{
    struct Case {
        const char *name;
        void (*change)(cReise &, cTagespauschale &);
        QStringList rows;
    };
    // Provided meals are taken off in the order F, M, A, whatever was typed: 'AF' starts with
    // breakfast. All three take 6.00 + 12.00 + 12.00 = 30.00 off, the whole flat rate. Against the
    // trip's own rate of 25.00 alone the deduction ends at 25.00, so the meals don't come out
    // below zero. The flag beside the trip's own rate tells whether it is allowed.
    const Case cases[] = {
        {"by the country's rate", [](cReise &, cTagespauschale &) {}, {u"Verpflegung pauschal 30.00"_s}},
        {"not at all", [](cReise &, cTagespauschale &day) { day.vPauschale = true; }, {}},
        {"and by a rate of its own",
         [](cReise &trip, cTagespauschale &) {
             trip.verpflegung = {2500, true};
         },
         {u"Verpflegung pauschal 30.00"_s, u"Übersteuerung Verpflegung 25.00"_s}},
        {"but that must be allowed",
         [](cReise &trip, cTagespauschale &) {
             trip.verpflegung = {2500, false};
         },
         {u"Verpflegung pauschal 30.00"_s}},
        {"less what was provided",
         [](cReise &, cTagespauschale &day) { day.verpflegung = u"AF"_s; },
         {u"Verpflegung pauschal 30.00"_s, u"Kürzung Frühstück pauschal -6.00"_s,
          u"Kürzung Abendessen pauschal -12.00"_s}},
        {"up to all of it",
         [](cReise &, cTagespauschale &day) { day.verpflegung = u"FMA"_s; },
         {u"Verpflegung pauschal 30.00"_s, u"Kürzung Frühstück pauschal -6.00"_s,
          u"Kürzung Mittagessen pauschal -12.00"_s, u"Kürzung Abendessen pauschal -12.00"_s}},
        {"but not more than that",
         [](cReise &trip, cTagespauschale &day) {
             day.vPauschale = true;
             day.verpflegung = u"FMA"_s;
             trip.verpflegung = {2500, true};
         },
         {u"Übersteuerung Verpflegung 25.00"_s, u"Kürzung erhaltene Mahlzeiten (F/M/A) -25.00"_s}},
        {"unless the meals count as benefits in kind",
         [](cReise &, cTagespauschale &day) {
             day.verpflegung = u"F"_s;
             day.kuerzungPauschal = false;
         },
         {u"Verpflegung pauschal 30.00"_s}},
    };
    for (const Case &c : cases) {
        cReise t = trip(monday, monday);
        c.change(t, t.tagespauschalen.front());
        QStringList rows = statement(t);
        EXPECT_EQ(rows.replaceInStrings(u"6.5. "_s, QString()), c.rows) << c.name;
    }
}

TEST_F(Settlement, NightsArePaidByFlatRatesOrReceipts)
{
    // Three days, and one night in a hotel from Monday to Tuesday for 150.00 with 20.00 for meals.
    struct Case {
        int mode;
        QStringList statement;
        double payout;
    };
    // With flat rates the hotel bill isn't paid. With receipts it is, and the night without a bill
    // earns nothing. Combined, the bill covers the night from Monday and the flat rate the one
    // from Tuesday. The hotel meals come in with 20.00 and go out again in all three modes.
    const Case cases[] = {
        {cReise::Pauschal,
         {u"6.5. Übernachtung pauschal 90.00"_s, u"7.5. Übernachtung pauschal 90.00"_s,
          u"7.5. Beleg Verpflegung Hotel 20.00"_s, u"7.5. Kürzung Verpflegung Hotel -20.00"_s},
         18000 + 2000 - 2000},
        {cReise::Einzelbeleg,
         {u"7.5. Übernachtung effektiv 150.00"_s, u"7.5. Beleg Verpflegung Hotel 20.00"_s,
          u"7.5. Kürzung Verpflegung Hotel -20.00"_s},
         15000 + 2000 - 2000},
        {cReise::Kombiniert,
         {u"7.5. Übernachtung pauschal 90.00"_s, u"7.5. Übernachtung effektiv 150.00"_s,
          u"7.5. Beleg Verpflegung Hotel 20.00"_s, u"7.5. Kürzung Verpflegung Hotel -20.00"_s},
         9000 + 15000 + 2000 - 2000},
    };
    for (const Case &c : cases) {
        cReise t = trip(monday, wednesday);
        t.modusUEKosten = c.mode;
        // vPauschale switches the flat rate for meals off, so the payout consists of nights and
        // hotel meals.
        for (cTagespauschale &day : t.tagespauschalen)
            day.vPauschale = true;
        cBeleg &night = receipt(t, hotel, 15000, wednesday);
        // The arrival and one night put the bill on Tuesday in the statement, although it is dated
        // Wednesday.
        night.hotelAnkunft = monday;
        night.hotelTage = 1;
        receipt(t, hotelMeals, 2000, tuesday);
        EXPECT_EQ(statement(t), c.statement) << c.mode;
        EXPECT_EQ(computed(t).auszahlung, c.payout) << c.mode;
    }
    cReise t = trip(monday, wednesday);
    t.modusUEKosten = cReise::Einzelbeleg;
    // Even in the mode for receipts, an allowed rate of the trip pays for nights without a bill:
    // 9000 + 14000 = 23000.
    t.uebernachtung = {7000, true};
    EXPECT_EQ(computed(t).auszahlung, 3 * 3000 + 2 * 7000) << "by the trip's own rate, without the last day";
}

TEST_F(Settlement, PrivateNightsHaveARateOfTheirOwn)
{
    cReise t = trip(monday, wednesday);
    // The night from Tuesday falls from 90.00 to 20.00; the one from Monday keeps its rate.
    t.tagespauschalen[1].uePrivat = true;
    EXPECT_THAT(statement(t).filter(u"Übernachtung"_s),
                ElementsAre(u"6.5. Übernachtung pauschal 90.00", u"7.5. Übernachtung Privat pauschal 20.00"));
    EXPECT_EQ(computed(t).auszahlung, 9000 + 2000 + 3 * 3000);
}

TEST_F(Settlement, HotelsOfTheFirmChangeNoPayout)
{
    cReise t = trip(monday, wednesday);
    const double before = computed(t).auszahlung;
    cBeleg &night = receipt(t, hotel, 15000, wednesday);
    // The nights are paid by flat rates here and the bill isn't, so what the firm has paid for it
    // must not be taken off either.
    night.zahlungsart = u"Firmenkarte"_s;
    night.hotelAnkunft = monday;
    night.hotelTage = 2;
    EXPECT_EQ(computed(t).auszahlung, before);
    EXPECT_EQ(before, 18000 + 3 * 3000);
}

TEST_F(Settlement, MealsAreTakenOffWithTheTaxOfTheirBill)
{
    cReise t = trip(monday, wednesday);
    t.modusUEKosten = cReise::Einzelbeleg;
    cBeleg &night = receipt(t, hotel, 15000, wednesday);
    night.hotelAnkunft = monday;
    night.hotelTage = 2;
    receipt(t, hotelMeals, 2000, tuesday, u"N81"_s);
    QStringList taken;
    for (const cBuchungsliste &line : computed(t).buchungsliste) {
        // The deduction carries the rate N81 of the meals, not that of the room, which has none.
        // So it cancels their tax along with their amount.
        if (line.kostenArt == cBuchungsliste::Kuerzung)
            taken << u"%1 %2 %3"_s.arg(line.buchungstext, line.steuerSatz, money(line.summeSW));
    }
    EXPECT_THAT(taken, ElementsAre(u"Kürzung Verpflegung Hotel (N81) N81 -20.00"));
}

TEST_F(Settlement, TicketsAndOwnReceiptsEarnFlatRates)
{
    // This rate begins on the last day of the trip; it matters for the first class ticket further
    // down.
    rate(cPauschale::Verkehr, 7, 1000, {}, wednesday);
    cReise t = trip(monday, wednesday);
    // Meals and nights are switched off, so what remains comes from the receipts.
    for (cTagespauschale &day : t.tagespauschalen)
        day.vPauschale = day.uePauschale = true;
    // What belegArt means depends on the text of the receipt: 7 is a first class day ticket for
    // public transport, but representation for an own receipt.
    receipt(t, ticket, 4000, tuesday).belegArt = 6;
    receipt(t, ticket, 4000, tuesday).belegArt = 6;
    receipt(t, ownReceipt, 1200, monday.addDays(-1)).belegArt = 4;
    cBeleg &withoutDocument = receipt(t, ownReceipt, 900, tuesday);
    withoutDocument.belegArt = 7;
    // keinBeleg keeps the 9.00 out of the receipts and leaves the flat 50.00. keinePauschale does
    // the reverse: the 8.00 are paid, but no flat rate.
    withoutDocument.keinBeleg = true;
    cBeleg &withoutRate = receipt(t, ownReceipt, 800, tuesday);
    withoutRate.belegArt = 7;
    withoutRate.keinePauschale = true;

    // The statement shows the rate once for a day, the settlement pays each.
    EXPECT_THAT(statement(t), ElementsAre(u"5.5. Beleg Kleinausgaben Eigenbeleg bis max CHF 20 12.00",
                                          u"6.5. ÖV Tageskarte 2. Klasse pauschal 15.00",
                                          u"6.5. Kleinausgaben Eigenbeleg bis max CHF 20 pauschal 20.00",
                                          u"6.5. Repräsentationsspesen pauschal 50.00",
                                          u"7.5. Beleg ÖV Tageskarte 2. Klasse 80.00",
                                          u"7.5. Beleg Repräsentationsspesen 8.00"));
    // The two tickets earn 2 * 15.00 besides their price of 80.00. With 20.00, 50.00, 12.00 and
    // 8.00 that makes 200.00.
    EXPECT_THAT(textOf(computed(t).buchungsliste),
                ElementsAre(u"OEVP_AN06000 6004 ÖV-Verkehr pauschal 30.00",
                            u"EBP_BIS2007000 0 Kleinausgaben Eigenbeleg bis max CHF 20 pauschal 20.00",
                            u"EBP_REP10000 6005 Repräsentationsspesen pauschal 50.00",
                            u"BEL12000 6004 ÖV-Verkehr Tageskarte 2. Klasse 40.00",
                            u"BEL12001 6004 ÖV-Verkehr Tageskarte 2. Klasse 40.00",
                            u"BEL12002 0 Kleinausgaben Eigenbeleg bis max CHF 20 12.00",
                            u"BEL12003 6005 Repräsentationsspesen 8.00", u"AUS17300 1099 Auszahlung 200.00"));
    EXPECT_THAT(textOf(computed(t).abrechnungsliste).mid(0, 3),
                ElementsAre(u"Betrag Pauschalen 100.00", u"Öffentlicher Verkehr 30.00",
                            u"Kleinausgaben Eigenbelege 70.00"));

    // A rate that begins after the first day is missing then, but not on the day of the ticket.
    t.belege.clear();
    receipt(t, ticket, 0, wednesday).belegArt = 7;
    EXPECT_THAT(missing(t),
                ElementsAre(u"Die Pauschale für Öffentlichen Verkehr Tageskarte 1. Klasse ist nicht "
                            "vorhanden!"));
    EXPECT_EQ(computed(t).auszahlung, 1000);

    receipt(t, ticket + u" Tageskarte 1. Klasse"_s, 0, wednesday).belegArt = 7;
    EXPECT_EQ(computed(t).buchungsliste[2].konto, 6004);
}

TEST_F(Settlement, KilometresArePaidByVehicle)
{
    struct Case {
        int vehicle, status;
        QList<double> money; // of each row of the report
    };
    // 200 km less 70 and 7 leave 123, which at 0.70 come to 86.10. The firm's car earns nothing
    // and gives no row, while a moped or a bicycle gives one with 0.
    const Case cases[] = {
        {cReise::KeinFahrzeug, cFahrzeug::Privat, {}},
        {cReise::Personenwagen, cFahrzeug::Privat, {8610}}, // 123 km
        {cReise::Personenwagen, cFahrzeug::Dienst, {}},
        {cReise::Moped, cFahrzeug::Privat, {0}}, // has no rate
        {cReise::Fahrrad, cFahrzeug::Dienst, {0}},
    };
    for (const Case &c : cases) {
        cReise t = trip(monday, monday);
        t.fahrzeugart = c.vehicle;
        t.fahrzeugStatus = c.status;
        t.kmreiseges = 200;
        t.kmPrivat = 70;
        t.kmArbeit = 7;
        QList<double> money;
        const Reisekostenabrechnung result = computed(t);
        for (const cFahrzeugbericht &row : result.fahrzeugBericht)
            money << row.kmGeld;
        EXPECT_EQ(money, c.money) << c.vehicle << ' ' << c.status;
        EXPECT_EQ(result.auszahlung, 3000 + result.summen.kmGeld);
    }
    cReise t = trip(monday, monday);
    t.fahrzeugart = cReise::Personenwagen;
    t.fahrzeugStatus = cFahrzeug::Privat;
    t.kmreiseges = 100;
    // The trip's own amount is added to the 70.00 for 100 km and doesn't replace them.
    t.kilometergeld = {1234, true};
    EXPECT_EQ(computed(t).summen.kmGeld, 7000 + 1234);
    EXPECT_THAT(statement(t), ElementsAre(u"6.5. Verpflegung pauschal 30.00", u"6.5. Kilometergeld 82.34"));

    cFahrzeug heavy(context);
    heavy.firma_id = 1;
    // With this weight a kilometre is worth 0.75 instead of 0.70. The trip refers to the vehicle
    // by fahrzeug_id, so it has to be saved first.
    heavy.gesamtgewicht = 1500;
    ASSERT_TRUE(heavy.Save(errors, false)) << said();
    t.fahrzeug = heavy.fahrzeug_id;
    EXPECT_EQ(computed(t).summen.kmGeld, 7500 + 1234);
}

TEST_F(Settlement, NeedsTheWeightOfTheVehicles)
{
    execute(u"DROP TABLE FAHRZEUG"_s);
    firmsChanged();
    // If the vehicles can't be read, there is no settlement at all rather than one with a wrong
    // rate, although this test gives the trip no vehicle.
    EXPECT_FALSE(GetReisekostenabrechnung(trip(monday, monday), errors));
    EXPECT_FALSE(errors.isEmpty());
}

TEST_F(Settlement, MissingRatesAreNamedOnce)
{
    cReise t = trip(monday, wednesday, u"Italien"_s);
    t.tagespauschalen[0].vLand = t.tagespauschalen[0].ueLand = u"Schweiz"_s; // has its rates
    t.tagespauschalen[1].vLand = t.tagespauschalen[1].ueLand = u"Chile"_s;
    // Peru brings no message of its own, as one for meals abroad is there already with Chile. The
    // dinner that isn't deducted needs a rate as a benefit in kind, and the bicycle one for
    // kilometres.
    t.tagespauschalen[2].vLand = u"Peru"_s;
    t.tagespauschalen[0].verpflegung = u"A"_s;
    t.tagespauschalen[0].kuerzungPauschal = false;
    t.fahrzeugart = cReise::Fahrrad;
    t.fahrzeugStatus = cFahrzeug::Privat;
    EXPECT_THAT(missing(t),
                ElementsAre(u"Der Pauschalsatz für Kilometergeld (Velo) ist nicht vorhanden!",
                            u"Der Pauschalsatz für Sachbezug (Abendessen) ist nicht vorhanden!",
                            u"Die Pauschale für Verpflegung Ausland (Chile) ist nicht vorhanden!",
                            u"Der Pauschalsatz für die Verpflegung ist nicht vorhanden!",
                            u"Die Pauschale für Übernachtung Ausland (Chile) ist nicht vorhanden!"));

    // Rates that begin later are missing as well; one of 0 is meant.
    const QDate before(2019, 12, 31);
    EXPECT_THAT(missing(trip(before, before)),
                ElementsAre(u"Die Pauschale für Verpflegung Inland gilt erst ab 01.01.2020!",
                            u"Der Pauschalsatz für die Verpflegung ist nicht vorhanden!"));
    rate(cPauschale::Ausland, 2, 0, u"Monaco"_s);
    EXPECT_THAT(missing(trip(monday, monday, u"Monaco"_s)), IsEmpty());
}

TEST_F(Settlement, ReceiptsOnlyArePaidWithoutAllowances)
{
    cReise t = trip(monday, tuesday);
    t.tagespauschalen[0].verpflegung = u"F"_s;
    t.tagespauschalen[0].kuerzungPauschal = false;
    t.fahrzeugart = cReise::Personenwagen;
    t.fahrzeugStatus = cFahrzeug::Privat;
    t.kmreiseges = 100;
    // The car, its kilometres and the provided meal are left over from the other kind and must
    // have no effect now.
    t.art = cReise::NurBelege; // was another kind before
    receipt(t, taxi, 1500, monday);
    receipt(t, hotelMeals, 2500, monday);
    receipt(t, hotel, 9000, monday);
    receipt(t, ownReceipt, 700, monday).belegArt = 4;
    // Without a document it doesn't count: 15.00, 25.00, 90.00, 7.00 and 3.00 make the 140.00. The
    // 3.00 paid by the firm go off again, but the hotel meals are paid in full here.
    receipt(t, taxi, 9999, monday).keinBeleg = true;
    receipt(t, taxi, 300, monday).zahlungsart = u"Firmenkarte"_s;
    EXPECT_THAT(textOf(computed(t).abrechnungsliste),
                ElementsAre(u"Betrag Belege 140.00", u"Taxi 15.00", u"Verpflegung Hotel 25.00",
                            u"Übernachtung effektiv 90.00", u"Kleinausgaben Eigenbeleg bis max CHF 20 7.00",
                            u"Taxi 3.00", u"zu verrechnender Vorschuss 0.00", u"Abzüge -3.00",
                            u"Zahlung Firma (Firmenkarte) -3.00", u"Auszahlung 137.00"));
    EXPECT_EQ(computed(t).buchungsliste.back().summeSW, 13700);
    EXPECT_EQ(computed(t).summen.belege, 14000);
}

TEST_F(Settlement, ReceiptsWithoutADateCountOnTheLastDay)
{
    cReise t = trip(monday, tuesday);
    t.modusUEKosten = cReise::Einzelbeleg;
    receipt(t, hotel, 9000, {});
    // It counts as 10753, so the payout comes to whole cents.
    receipt(t, taxi, 10752.688, {});
    EXPECT_THAT(statement(t),
                ElementsAre(u"6.5. Verpflegung pauschal 30.00", u"7.5. Verpflegung pauschal 30.00",
                            u"7.5. Übernachtung effektiv 90.00", u"7.5. Beleg Taxi 107.53"));
    EXPECT_EQ(computed(t).auszahlung, 6000 + 9000 + 10753);
    EXPECT_EQ(computed(t).buchungsliste.back().datum, tuesday);
}

TEST_F(Settlement, ComesToWhatIsBooked)
{
    // The 36 runs combine two countries, three modes for nights, two for benefits in kind and
    // three kinds of trip: plain, with an allowed rate for nights, and with receipts only. The
    // divisors take these out of i: 17 is Italy, mode 2, benefit mode 0 and the allowed rate.
    for (int i = 0; i < 3 * 3 * 2 * 2; ++i) {
        cReise t = trip(monday, wednesday, i % 2 ? u"Italien"_s : QString());
        t.modusUEKosten = i / 2 % 3;
        t.modusSachbezug = i / 6 % 2;
        if (i / 12 == 2)
            t.art = cReise::NurBelege;
        t.fahrzeugart = cReise::Personenwagen;
        t.fahrzeugStatus = cFahrzeug::Privat;
        t.kmreiseges = 77;
        t.uebernachtung = {1111, i / 12 == 1};
        // All meals are provided on two days, once as a deduction and once as a benefit in kind,
        // so that both ways take part in the sum.
        t.tagespauschalen[0].verpflegung = t.tagespauschalen[1].verpflegung = u"FMA"_s;
        t.tagespauschalen[1].kuerzungPauschal = false;
        t.vorschuss.push_back({.erhalten = {.betragSW = 5005}});
        cBeleg &night = receipt(t, hotel, 12345, tuesday, u"N81"_s);
        night.hotelAnkunft = monday;
        night.hotelTage = 1;
        night.zahlungsart = u"Firmenkarte"_s;
        receipt(t, hotelMeals, 2222, tuesday, u"N81"_s);
        receipt(t, ticket, 3333, tuesday).belegArt = 6;
        receipt(t, taxi, 4444, tuesday).zahlungsart = u"Firmenkarte"_s;

        const Reisekostenabrechnung result = computed(t);
        double booked = 0;
        // The payout is itself a row of the list and would be counted on top of what it sums up.
        for (const cBuchungsliste &row : result.buchungsliste)
            booked += row.zeilenArt == cBuchungsliste::Auszahlung ? 0 : row.summeSW;
        // An empty settlement would pass the comparisons below, so 0 is ruled out.
        EXPECT_NE(result.auszahlung, 0) << i;
        EXPECT_DOUBLE_EQ(result.auszahlung, booked) << i;
        EXPECT_DOUBLE_EQ(result.auszahlung, result.buchungsliste.back().summeSW) << i;
    }
}
