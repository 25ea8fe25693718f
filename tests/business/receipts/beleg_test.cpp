/*
 * Takes a receipt through entry, check, numbering, conversion to the firm's currency, booking,
 * search and deletion. The fixture's firm supplies the currencies, the tax rate and the accounts
 * that the names on a receipt are looked up in. Amounts are in hundredths. The sum in the firm's
 * currency is the foreign sum times the currency's factor, divided by the rate.
 */
#include "business/masterdata/konto.h"
#include "business/masterdata/steuersatz.h"
#include "business/receipts/exportbuchung.h"
#include "receiptfirm.h"

using testing::ElementsAre;
using testing::IsEmpty;

using Receipts = ReceiptFirm;

TEST_F(Receipts, KeepWhatWasEntered)
{
    const auto entered = receipt(u"RE0042"_s, 10750);
    // The deduction follows from two stored sums: 10750 less 10000 leaves the 750 that abzug()
    // gives.
    entered->summeFW = 10000;
    entered->menge = 4550;
    entered->einheit = u"Liter"_s;
    entered->hotelAnkunft = QDate(2024, 5, 3);
    entered->hotelTage = 2;
    entered->keinBeleg = entered->bahnCard = true;
    entered->kurs = 2.5;
    ASSERT_TRUE(entered->Save(errors)) << said();

    cBeleg loaded(context);
    ASSERT_TRUE(loaded.Load(entered->GetRowID(), errors));
    EXPECT_EQ(loaded.abzug(), 750);
    EXPECT_EQ(loaded.menge, 4550);
    EXPECT_EQ(loaded.hotelAnkunft, QDate(2024, 5, 3));
    EXPECT_TRUE(loaded.keinBeleg && loaded.bahnCard && !loaded.keinePauschale);
    EXPECT_EQ(loaded.kurs, 1); // that of the firm's own currency
    // The number is split on saving, RE0042 into the group RE and 42; numbering relies on these
    // parts.
    EXPECT_EQ(selected(u"SELECT Gruppe || '/' || GruppeNr || '/' || Faktor FROM BELEG"_s).first(),
              u"RE/42/1");

    // An entry form empties the receipt and fills it again.
    loaded.source = cBeleg::REISE;
    loaded.source_id = 7;
    // Clearing leaves the receipt its row, its owner and its unit, so saving it afterwards would
    // still concern the same record.
    loaded.ClearContent();
    EXPECT_TRUE(loaded.IsEmpty());
    EXPECT_EQ(loaded.GetRowID(), entered->GetRowID());
    EXPECT_EQ(loaded.source_id, 7);
    EXPECT_EQ(loaded.einheit, u"Liter");
    EXPECT_FALSE(loaded.datum.isValid());

    entered->source = cBeleg::FAHRT;
    const auto copy = entered->Clone();
    EXPECT_TRUE(copy->isNew());
    EXPECT_EQ(copy->source, cBeleg::UNBEKANNT);
    EXPECT_EQ(copy->belegNr, u"RE0042");
    EXPECT_EQ(copy->abzug(), 750);
}

TEST_F(Receipts, AreCheckedBeforeTheyAreSaved)
{
    cBeleg empty(context);
    empty.firma_id = 1;
    empty.waehrung = u"CHF"_s;
    EXPECT_FALSE(empty.Save(errors));
    EXPECT_THAT(reasons(), ElementsAre(u"Kein Belegtext vorhanden!"_s, u"Keine Zahlungsart vorhanden!"_s,
                                       u"Kein Betrag vorhanden!"_s));

    const auto wrong = receipt();
    wrong->waehrung = u"XYZ"_s;
    wrong->zahlungsart = u"Muscheln"_s;
    wrong->steuersatz = u"N99"_s;
    // The position 3 goes into every message, so that a user can tell the receipts of a list
    // apart. An unknown currency brings a second message, as it has no valid rate either.
    EXPECT_FALSE(wrong->CheckBeleg(errors, 3));
    EXPECT_THAT(reasons(),
                ElementsAre(u"Die Währung ist ungültig (Pos. 3)!"_s, u"Der Kurs ist ungültig (Pos. 3)!"_s,
                            u"Die Zahlungsart 'Muscheln' ist nicht vorhanden (Pos. 3)!"_s,
                            u"Der Steuersatz 'N99' ist nicht gültig (Pos. 3)!"_s));

    // Nobody knows what a foreign amount without a rate is worth.
    const auto foreign = receipt();
    foreign->waehrung = u"EUR"_s;
    EXPECT_FALSE(foreign->Save(errors));
    EXPECT_THAT(reasons(), ElementsAre(u"Der Kurs ist ungültig!"_s));

    const auto unknown = receipt();
    unknown->belegtext = u"Rikscha"_s;
    EXPECT_FALSE(unknown->Save(errors));
    EXPECT_THAT(reasons(), ElementsAre(u"Die Belegart 'Rikscha' ist nicht vorhanden!"_s));
    // An own receipt needs no account of that name; the fixture has none.
    unknown->belegtext = u"Eigenbeleg"_s;
    EXPECT_TRUE(unknown->Save(errors)) << said();

    execute(u"DELETE FROM BENUTZER"_s);
    EXPECT_FALSE(receipt()->Save(errors));
    EXPECT_THAT(reasons(), ElementsAre(u"Benutzer ungültig!"_s));
}

TEST_F(Receipts, AreDeletedWhereTheyWereEntered)
{
    const auto own = saved();
    own->source = cBeleg::REISE;
    // The check goes by the owner in the object. The source alone doesn't block the deletion, as
    // the second try with source_id 0 shows.
    own->source_id = 7;
    EXPECT_FALSE(own->Delete(errors));
    EXPECT_THAT(
        reasons(),
        ElementsAre(u"Der Belege kann nicht gelöscht werden, da er in einer Reise angelegt wurde!"_s));
    own->source_id = 0;
    EXPECT_TRUE(own->Delete(errors)) << said();
    EXPECT_THAT(selected(u"SELECT 1 FROM BELEG"_s), IsEmpty());
}

TEST_F(Receipts, AreNumberedInTheirGroup)
{
    // Numbers continue behind the highest of the same firm and group. So the 99 of firm 2 doesn't
    // count, and a group of NULL is the same as none: 7 and 8 lead to 9.
    for (const QString &number : {u"RE1"_s, u"RE5"_s, u"7"_s, u"2024-3"_s})
        saved(number);
    execute(u"INSERT INTO BELEG (Firma_id, Gruppe, GruppeNr) VALUES (2, 'RE', 99), (1, NULL, 8)"_s);
    // An older program left some without their group.
    execute(u"INSERT INTO BELEG (Firma_id, BelegNr, Gruppe) VALUES (1, 'RE6', '')"_s);
    // The digits at the end of what was typed are ignored: RE17 gives RE7, because RE has come to
    // 6. RE6 counts by its text although its group is empty. Nothing is saved in this loop, so RE7
    // can come out twice.
    const std::pair<QString, QString> cases[] = {{u"RE"_s, u"RE7"_s},
                                                 {u"RE17"_s, u"RE7"_s},
                                                 {u"0042"_s, u"9"_s},
                                                 {u"2024-"_s, u"2024-4"_s},
                                                 {u"X"_s, u"X1"_s}};
    for (const auto &[typed, drawn] : cases) {
        const auto next = receipt(typed);
        EXPECT_TRUE(next->SetNextBelegNr(errors)) << said();
        EXPECT_EQ(next->belegNr, drawn);
    }

    // Two users draw the same number. One that was typed stays.
    const auto first = receipt(u"RE"_s), second = receipt(u"RE"_s), typed = receipt(u"RE7"_s);
    EXPECT_TRUE(first->SetNextBelegNr(errors) && second->SetNextBelegNr(errors));
    // Both have drawn RE7. The second finds it taken on saving and moves on to RE8, so a receipt
    // has to remember that its number was drawn; the typed RE7 is stored as a duplicate.
    EXPECT_TRUE(first->Save(errors) && second->Save(errors) && typed->Save(errors)) << said();
    EXPECT_THAT((QStringList{first->belegNr, second->belegNr, typed->belegNr}),
                ElementsAre(u"RE7"_s, u"RE8"_s, u"RE7"_s));
    EXPECT_EQ(cBeleg::BelegNrGruppeGetMenuList(context, errors), cMenuList(QStringList{u"2024-"_s, u"RE"_s}));
}

TEST_F(Receipts, ComeToASumInTheFirmsCurrency)
{
    struct Case {
        const char16_t *currency;
        double rate, sum;
    };
    // 10749.6 is rounded to 10750, and 750 less leaves 10000. EUR gives 10000 / 0.93 = 10753 and
    // JPY 10000 * 100 / 160 = 6250. The firm's own currency ignores the rate 3, and without a rate
    // or a known currency the sum is taken over as it is.
    for (const auto &[currency, rate, sum] :
         {Case{u"CHF", 3, 10000}, Case{u"EUR", 0.93, 10753}, Case{u"EUR", 0, 10000}, Case{u"JPY", 160, 6250},
          Case{u"XYZ", 2, 10000}}) {
        const auto foreign = receipt({}, 10749.6); // as files may have it
        foreign->waehrung = QString::fromUtf16(currency);
        foreign->kurs = rate;
        EXPECT_TRUE(foreign->SetSumme(750, errors)) << said();
        EXPECT_EQ(foreign->summeFW, 10000);
        EXPECT_EQ(foreign->summeSW, sum);
    }

    const auto taxed = receipt({}, 10770);
    const auto rates = ofFirm<Steuersaetze>(context, errors);
    EXPECT_EQ(taxed->BelegGetSteuerbetrag(*rates), 0);
    taxed->steuersatz = u"N77"_s;
    EXPECT_EQ(taxed->BelegGetSteuerbetrag(*rates), 770);
}

TEST_F(Receipts, ArePaidByTheFirmOrByTheTraveller)
{
    const auto accounts = ofFirm<Konten>(context, errors);
    const auto paid = receipt();
    // An unknown kind of payment counts as the firm's, an empty one as the traveller's.
    for (const auto &[type, byFirm] :
         {std::pair{u"Firmenkarte"_s, true}, {u"Bar"_s, false}, {u"Muscheln"_s, true}, {QString(), false}}) {
        paid->zahlungsart = type;
        EXPECT_EQ(paid->zahlungFirma(*accounts), byFirm) << type.toStdString();
    }
}

TEST_F(Receipts, AreBookedAgainstTheirPayment)
{
    const auto negative = receipt(u"RE17"_s, -995);
    // An empty currency stands for that of the firm. The accounts come from the names on the
    // receipt: Bar has the number 101, Taxi 620.
    negative->waehrung.clear();
    const cExportBuchung booking = negative->ConvertForBuchungExport(*ofFirm<Konten>(context, errors));
    EXPECT_EQ(booking.betragFW, -995);
    EXPECT_EQ(booking.kontoSoll, 101);
    EXPECT_EQ(booking.kontoHaben, 620);
    EXPECT_EQ(booking.waehrungFW, u"CHF"_s);
    EXPECT_EQ(booking.buchungstext, u"Taxi, BelegNr. RE17"_s);
}

// Of a currency with a rate for a hundred, an amount in it would be booked as a hundredth.
TEST_F(Receipts, AreBookedWithTheRateOfOneUnit)
{
    execute(u"UPDATE WAEHRUNG SET Faktor = 100"_s);
    firmsChanged();
    // The yen come to 160 / 100 = 1.6. The firm's own currency keeps its 160, although its factor
    // is 100 too.
    for (const auto &[currency, rate] : {std::pair{u"JPY"_s, 1.6}, {u"CHF"_s, 160.0}}) {
        const auto taxi = receipt();
        taxi->waehrung = currency;
        taxi->kurs = 160;
        EXPECT_DOUBLE_EQ(taxi->ConvertForBuchungExport(*ofFirm<Konten>(context, errors)).kurs, rate)
            << currency.toStdString();
    }
}

TEST_F(Receipts, AreSearchedFor)
{
    const auto add = [&](const QString &number, QDate day, double amount) {
        const auto added = receipt(number, amount);
        added->datum = day;
        added->notiz = u"Ölwechsel "_s + number;
        EXPECT_TRUE(added->Save(errors)) << said();
    };
    const QDate may(2024, 5, 1);
    add(u"RE9"_s, may, 115);
    add(u"RE10"_s, may, 2000);
    add(u"A1"_s, may.addDays(30), 100);
    execute(u"UPDATE BELEG SET Source = 18 WHERE BelegNr = 'A1'"_s); // a duplicate, as it was once stored
    execute(
        u"INSERT INTO BELEG (Firma_id, BelegNr, Datum, Source, Reise_id) VALUES (1, 'F1', '2024-01-01', 11, "
        u"0), "
        "(1, 'F2', '2024-01-02', 11, 5), (1, 'R1', '2024-01-03', 12, 0), (2, 'fremd', '2024-01-04', 0, 0)"_s);

    // Both ends of a period belong to it. On the same day RE10 comes before RE9, though it was
    // entered later. A lower limit alone finds just that amount, hence not RE10 with 20.00, while
    // an upper one alone finds the smaller A1 as well. A currency has to be typed in full. The
    // free text ignores letter case, also that of umlauts, but doesn't look at the kind of
    // payment.
    const std::pair<Dictionary, QStringList> cases[] = {
        {{}, {u"F1"_s, u"F2"_s, u"R1"_s, u"RE10"_s, u"RE9"_s, u"A1"_s}},
        {{{u"p1Von"_s, may}, {u"p1Bis"_s, may.addDays(30)}}, {u"RE10"_s, u"RE9"_s, u"A1"_s}},
        {{{u"art"_s, 1}}, {u"RE10"_s, u"RE9"_s, u"A1"_s}},
        {{{u"art"_s, 2}}, {u"F1"_s}},
        {{{u"art"_s, 3}, {u"belegNr"_s, u"2"_s}}, {u"F2"_s}},
        {{{u"betragVon"_s, 1.15}}, {u"RE9"_s}}, // 114.99999999999999 hundredths
        {{{u"betragBis"_s, 1.15}}, {u"RE9"_s, u"A1"_s}},
        {{{u"waehrung"_s, u"CH"_s}}, {}},
        {{{u"subSearch"_s, u"ölWECHSEL re"_s}}, {u"RE10"_s, u"RE9"_s}},
        {{{u"subSearch"_s, u"Bar"_s}}, {}},
    };
    for (const auto &[search, numbers] : cases) {
        QStringList found;
        for (const cBeleg &one : cBeleg::GetList(context, errors, search))
            found << one.belegNr;
        EXPECT_EQ(found, numbers);
    }
    EXPECT_EQ(cBeleg::GetLastDate(context), may.addDays(30));
    EXPECT_TRUE(cBeleg::BelegNrExist(context, u"RE9"_s));
    EXPECT_FALSE(cBeleg::BelegNrExist(context, u"RE9"_s, 1)); // its own
    EXPECT_FALSE(cBeleg::BelegNrExist(context, u"fremd"_s));
    const Belege entered{receipt(u"A1"_s), receipt(u"a1"_s)};
    EXPECT_TRUE(cBeleg::BelegNrExist(entered, u"A1"_s, 5));
    EXPECT_FALSE(cBeleg::BelegNrExist(entered, u"A1"_s));
    EXPECT_EQ(cBeleg::GetList(context, errors, {{u"belegNr"_s, u"A1"_s}}).front().source, cBeleg::UNBEKANNT);
}
