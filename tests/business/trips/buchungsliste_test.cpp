#include "business/trips/buchungsexport.h"
#include "business/trips/buchungslistekum.h"
#include "business/trips/triprules.h"
#include "swissfirm.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using B = cBuchungsliste;

struct Bookings : SwissFirm {
    static B line(const QString &id, double amount, B::ZeilenArt kind = B::Kosten)
    {
        B result;
        result.buchungID = id;
        result.zeilenArt = kind;
        result.summeSW = result.summeFW = amount;
        return result;
    }
    std::vector<B> stored(RowId trip)
    {
        std::vector<B> lines;
        EXPECT_TRUE(B::table().load(context.GetDB(), {1, trip}, lines, errors)) << said();
        return lines;
    }
};

} // namespace

TEST_F(Bookings, AreSummedByTheirCodes)
{
    const std::vector<B> lines{
        line(u"KMP0000"_s, 100.4),
        line(u"kmp0001"_s, 100.4),
        line(u"OEVP_UN0500"_s, 1),
        line(u"OEVP_AN0600"_s, 2),
        line(u"EBP_BIS200700"_s, 4),
        line(u"UPE0000BEL7"_s, 8), // a hotel's receipt with the number "BEL7"
        line(u"KUR0000"_s, -16),
        line(u"VOR0000"_s, 32),
        line(u"VOR0040"_s, -64, B::Vorschuss),
        line(u"SAB0020"_s, -128, B::Abzug),
        line(u"AUS0030"_s, 256, B::Auszahlung),
    };
    const Dictionary sums = B::GetSumBetraege(lines, tripRulesSchweiz);
    EXPECT_EQ(sums.size(), 14);
    for (const auto &[code, sum] : {std::pair{u"KMP"_s, 200.8},
                                    {u"OEVP"_s, 3.0},
                                    {u"EBP"_s, 4.0},
                                    {u"UPE"_s, 8.0},
                                    {u"BEL"_s, 0.0},
                                    {u"KUR"_s, -16.0},
                                    {u"VOR"_s, -64.0},
                                    {u"SAB"_s, -128.0},
                                    {u"ABZ"_s, 0.0},
                                    {u"AUS"_s, 256.0}})
        EXPECT_EQ(sums.value(code), sum) << code.toStdString();
}

// However a trip is paid, what it books for its costs and deductions is what it pays out.
TEST_F(Bookings, ComeToThePayout)
{
    const QDate day(2024, 5, 6);
    cReise journey = trip(day, day.addDays(2));
    journey.tagespauschalen[0].verpflegung = u"F"_s;
    journey.modusUEKosten = cReise::Kombiniert;
    journey.vorschuss.push_back({.erhalten = {.betragSW = 5000}});
    cBeleg &hotel = receipt(journey, u"Übernachtung effektiv Arbeitnehmer/in"_s, 12000, day);
    hotel.hotelAnkunft = day;
    hotel.hotelTage = 1;
    receipt(journey, u"Taxi Arbeitnehmer/in"_s, 1000, day).zahlungsart = u"Firmenkarte"_s;
    const Dictionary sums = B::GetSumBetraege(computed(journey).buchungsliste, tripRulesSchweiz);
    double total = 0;
    for (const auto &[code, sum] : sums)
        total += code == u"AUS" ? 0 : sum.toDouble();
    EXPECT_NE(total, 0);
    EXPECT_EQ(sums.value(u"AUS"_s), total);
    EXPECT_EQ(sums.value(u"UPE"_s), 12000.0);
}

TEST_F(Bookings, AreMarkedWhenAccountingHasGotThem)
{
    execute(u"INSERT INTO REISE (Firma_id, Reise_id, Status, _version) VALUES (1, 7, 1, 1), (2, 7, 1, 1)"_s);
    std::vector<B> lines{line(u"KMP0000"_s, 100), line(u"BEL0100"_s, 200)};
    ASSERT_TRUE(B::table().save(context.GetDB(), {1, 7}, lines, errors)) << said();
    ASSERT_TRUE(B::SetStatusExportiert(context, {lines[0].rowID, lines[1].rowID}, true, errors)) << said();

    EXPECT_EQ(B::GetValueReiseID(context, lines[1].rowID), 7);
    EXPECT_EQ(B::GetValueReiseID(iQueryContext(2, 1), lines[1].rowID), 0);

    // Computed anew, one of them is worth something else.
    std::vector<B> again{line(u"KMP0000"_s, 100), line(u"BEL0100"_s, 201)};
    B::BuchungSetExportKz(again, stored(7));
    EXPECT_TRUE(again[0].buchungExport);
    EXPECT_FALSE(again[1].buchungExport);

    // A receipt before them moves them on; of two that are alike accounting has got one.
    again = {line(u"BEL0100"_s, 5), line(u"BEL0101"_s, 200), line(u"BEL0102"_s, 200),
             line(u"KUR0100"_s, 100)};
    B::BuchungSetExportKz(again, stored(7));
    QList<bool> marks;
    for (const B &one : again)
        marks << one.buchungExport;
    EXPECT_THAT(marks, ElementsAre(false, true, false, false));

    // Also within a transaction; the trip isn't exported any more.
    Transaction transaction(context.GetDB(), errors);
    EXPECT_TRUE(B::SetStatusExportiert(context, {lines[0].rowID}, false, errors)) << said();
    EXPECT_TRUE(transaction.commit());
    EXPECT_FALSE(stored(7)[0].buchungExport);
    EXPECT_TRUE(stored(7)[1].buchungExport);
    EXPECT_THAT(selected(u"SELECT Firma_id || Status || _version FROM REISE"_s),
                ElementsAre(u"102"_s, u"211"_s));
}

TEST_F(Bookings, OfSeveralTripsStandInOneList)
{
    const auto rates = ofFirm<Steuersaetze>(context, errors);
    BuchungslisteKum sum;
    EXPECT_THAT(sum.GetRows(), IsEmpty());
    const auto booked = [](const QString &art, double amount, const QString &rate,
                           B::ZeilenArt kind = B::Kosten, int konto = 1) {
        B result = line({}, amount, kind);
        result.art = art;
        result.steuerSatz = rate;
        result.konto = konto;
        return result;
    };
    sum.add({booked(u"Taxi"_s, 1081, u"N81"_s), booked(u"Taxi"_s, 100.4, u"N81"_s),
             booked(u"Auszahlung"_s, 1181, {}, B::Auszahlung)},
            *rates);
    sum.add({booked(u"Parken"_s, 300, u"-"_s), booked(u"Taxi"_s, 100.4, u"-"_s),
             booked(u"Vorschuss"_s, -200, u"-"_s, B::Vorschuss), booked(u"Taxi"_s, 5, u"N81"_s, B::Abzug),
             booked(u"Taxi"_s, 50, u"-"_s, B::Kosten, 2)}, // of an entrepreneur
            *rates);
    B unknown = line({}, 7);
    unknown.zeilenArt = 900;
    sum.add({unknown}, *rates);
    QStringList rows;
    for (const BuchungslisteKum::Zeile &row : sum.GetRows())
        rows << u"%1 %2 %3 %4 %5 %6"_s.arg(row.zeilenArt)
                    .arg(row.art)
                    .arg(row.konto)
                    .arg(row.summeSW)
                    .arg(row.steuerBetrag)
                    .arg(row.steuerSatz);
    EXPECT_THAT(rows, ElementsAre(u"0 Taxi 1 1281 89 <div>"_s, u"0 Parken 1 300 0 -"_s, u"0 Taxi 2 50 0 -"_s,
                                  u"1 Summe 0 1631 89 "_s, u"4 Vorschuss 1 -200 0 -"_s, u"2 Taxi 1 5 0 N81"_s,
                                  u"3 Auszahlung 1 1181 0 "_s));
}

TEST_F(Bookings, AreExportedAgainstTheAccountThatSettlesThem)
{
    account(u"Buchhaltung Transit Tollwick"_s, cKonto::Keine, 1190);
    execute(u"INSERT INTO FAHRER (Firma_id, PersNr_id, Vorname, Name) VALUES (1, 'P1', 'Anna', 'Muster')"_s);
    const auto accounts = ofFirm<Konten>(context, errors);
    const QDate last(2024, 5, 7);
    cReise journey = trip(last.addDays(-1), last);
    journey.reiseNr = u"R12"_s;
    journey.vorlagetext = u"Messe"_s;
    journey.notizen = u"mit Gepäck"_s;
    journey.fahrer = Reference<cFahrer, QString>(u"P1"_s);
    B taxi = line(u"BEL0000RE7"_s, 1000);
    taxi.kostenArt = B::Beleg;
    taxi.konto = 6001;
    taxi.buchungstext = u"Taxi"_s;
    taxi.bemerkung = u"nachts"_s;
    taxi.belegNr = u"RE7"_s;
    taxi.datum = last.addDays(-1);
    B payout = line(u"AUS0030"_s, 500, B::Auszahlung);
    payout.konto = 1099;

    const auto expectLine = [&](const Buchungsexport &options, const B &booking, const Dictionary &expected) {
        const cExportBuchung made = options.ConvertForExport({booking}, journey, *accounts).front();
        const Dictionary exported{{u"Datum"_s, made.datum},
                                  {u"BelegNr"_s, made.belegNr},
                                  {u"Nummernkreis"_s, made.nummernkreis},
                                  {u"Referenz"_s, made.referenz},
                                  {u"Währung"_s, made.waehrungFW},
                                  {u"Text"_s, made.buchungstext},
                                  {u"KontoSoll"_s, made.kontoSoll.value_or(0)},
                                  {u"KontoHaben"_s, made.kontoHaben.value_or(0)},
                                  {u"Betrag"_s, made.betragFW},
                                  {u"Bemerkung"_s, made.bemerkung}};
        for (const auto &[field, text] : expected)
            EXPECT_EQ(exported.text(field), text.toString()) << field.toStdString();
    };
    const QString period =
        u"Reisezeitraum: "_s + mDateTime::MidDate(last.addDays(-1)) + u'-' + mDateTime::MidDate(last);
    expectLine({}, taxi,
               {{u"Datum"_s, mDateTime::MidDate(last)},
                {u"BelegNr"_s, u""_s},
                {u"Nummernkreis"_s, u"Reisekosten"_s},
                {u"Referenz"_s, u"ReiseNr. R12"_s},
                {u"Währung"_s, u"CHF"_s},
                {u"Text"_s, u"Taxi"_s},
                {u"KontoSoll"_s, u"6001"_s},
                {u"KontoHaben"_s, u"1190"_s},
                {u"Betrag"_s, 1000},
                {u"Bemerkung"_s, period + u", nachts, mit Gepäck"_s}});
    expectLine({.buDatum = Buchungsexport::Eingabe,
                .buDatumEingabe = u"31.12.2024"_s,
                .buBelegdatum = true,
                .buBelegnummer = true,
                .buText = u"Reisenummer,Reisetitel,Reisender,Notiz"_s},
               taxi,
               {{u"Datum"_s, mDateTime::MidDate(taxi.datum)},
                {u"BelegNr"_s, u"RE7"_s},
                {u"Nummernkreis"_s, u""_s},
                {u"Text"_s, u"Taxi, ReiseNr. R12, Messe, Anna Muster, nachts, mit Gepäck"_s},
                {u"Bemerkung"_s, period}});
    expectLine({.buDatum = Buchungsexport::Eingabe, .buDatumEingabe = u"31.12.2024"_s}, payout,
               {{u"Datum"_s, u"31.12.2024"_s}});
    expectLine({.buDatum = Buchungsexport::Eingabe}, payout,
               {{u"Datum"_s, mDateTime::MidDate(mDateTime::GetCurrentDate())},
                {u"KontoSoll"_s, u"1190"_s},
                {u"KontoHaben"_s, u"1099"_s}});
    taxi.summeFW = -1000;
    expectLine({}, taxi, {{u"KontoSoll"_s, u"1190"_s}, {u"KontoHaben"_s, u"6001"_s}, {u"Betrag"_s, -1000}});
}
