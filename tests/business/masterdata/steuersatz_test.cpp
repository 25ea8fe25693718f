/*
 * Checks how a tax rate splits an amount into net, tax and gross, and what may be done with a
 * stored rate. The first test feeds CalcSteuer from a table and needs no database. The others save
 * a cSteuerSatz through the fixture and write rows of other tables by SQL, because bookings,
 * receipts and accounts refer to a rate by its name: that link decides whether it can be renamed
 * or deleted.
 */
#include "business/masterdata/steuersatz.h"
#include "testdatabase.h"

namespace {

// Rates are in hundredths of a percent and amounts in cents, so 1900 of 10000 is 19 % of 100.00.
// The expected values stand as net, tax and gross.
struct TaxCase {
    Steuereingabe input;
    Steuerbetraege expected;
};

} // namespace

TEST(Tax, IsComputedToTheCent)
{
    // The flag behind the rate chooses the base of the percentage, the one behind the amount says
    // whether the tax is included. So 19 % puts 1900 on top of 10000 net, but leaves 8100 net of
    // 10000 if it applies to the gross amount; back from 8100 that is 8100 / 0.81 = 10000. With
    // 100 % of the gross amount this would divide by zero, so such a rate has results of its own.
    const TaxCase cases[] = {
        {{1900, false, 11900, true}, {10000, 1900, 11900}},
        {{1900, false, 10000, false}, {10000, 1900, 11900}},
        {{770, false, 1234, false}, {1234, 95, 1329}},
        {{770, false, 1329, true}, {1234, 95, 1329}},
        {{1900, false, 100, true}, {84, 16, 100}},
        {{1000, false, 25, false}, {25, 3, 28}}, // halves go away from zero
        {{1000, false, -25, false}, {-25, -3, -28}},
        {{1900, false, -11900, true}, {-10000, -1900, -11900}},
        {{1900, true, 10000, true}, {8100, 1900, 10000}},
        {{1900, true, 8100, false}, {8100, 1900, 10000}},
        {{10000, false, 5000, true}, {2500, 2500, 5000}},
        {{0, false, 11900, true}, {11900, 0, 11900}},
        {{1900, false, 12345.678, false}, {12345.68, 2346, 14692}},
        // A rate that doubles know only nearly still finds the half: 0.077 of 500, 0.00035 of 10000.
        {{770, false, 500, false}, {500, 39, 539}},
        {{35, true, 1000, true}, {996, 4, 1000}},
        // Everything is tax.
        {{10000, true, 5000, true}, {0, 5000, 5000}},
        {{10000, true, 5000, false}, {0, 5000, 5000}},
        {{10000, true, 0, false}, {0, 0, 0}},
        // Owed and deducted at once: the other flags don't matter.
        {{1900, false, 10000, true, true}, {10000, 1900, 10000}},
        {{770, true, 1234, false, true}, {1234, 95.02, 1234}},
    };
    for (const auto &[input, expected] : cases) {
        const Steuerbetraege found = CalcSteuer(input);
        EXPECT_EQ(found, expected) << input.prozent << " of " << input.varEingabebetrag << ": "
                                   << found.varNettobetrag << " + " << found.varSteuerbetrag << " = "
                                   << found.varBruttobetrag;
    }
}

namespace {

struct TaxRates : BusinessDatabase {
    cSteuerSatz rate(const QString &name, int percent = 770)
    {
        cSteuerSatz result(context);
        result.firma_id = 1;
        result.name = name;
        result.prozent = percent;
        return result;
    }
};

} // namespace

TEST_F(TaxRates, GiveTheTaxOfAnAmount)
{
    ASSERT_TRUE(rate(u"N77"_s).Save(errors)) << said();
    const auto rates = ofFirm<Steuersaetze>(context, errors);
    EXPECT_EQ(rates->GetSteuerbetrag(u"N77"_s, 10000, false), 770);
    EXPECT_EQ(rates->GetSteuerbetrag(u"N77"_s, 10770, true), 770);
    EXPECT_EQ(rates->GetSteuerbetrag(u"N77"_s, -2540, true), -182); // not 181.60
    EXPECT_EQ(rates->GetSteuerbetrag(u"N77"_s, 6, true), 0);
    EXPECT_EQ(rates->GetSteuerbetrag(u"-"_s, 100, true), 0);
    EXPECT_THAT(cSteuerSatz::GetMenuList(context, errors),
                testing::ElementsAre(MenuRow{u"-"_s, u"0"_s}, MenuRow{u"N77"_s, u"1"_s}));

    // The rates were read above already, so firmsChanged() has to come before they are asked for
    // again; the missing table must then give an error and no list.
    execute(u"ALTER TABLE STEUERSATZ RENAME TO AWAY"_s);
    firmsChanged();
    EXPECT_FALSE(ofFirm<Steuersaetze>(context, errors)); // rather than no tax
    EXPECT_EQ(errors.size(), 1);
}

TEST_F(TaxRates, SayEverythingThatIsWrong)
{
    // 10001 is just over 100 %. One Save reports all five mistakes, in this order, so the check
    // doesn't stop at the first.
    cSteuerSatz wrong = rate({}, 10001);
    wrong.typ = cSteuerSatz::Typ(0);
    wrong.naSteuerProzent = -1;
    wrong.firma_id = 0;
    EXPECT_FALSE(wrong.Save(errors));
    EXPECT_THAT(reasons(),
                testing::ElementsAre(u"Der Name ist nicht vorhanden!"_s, u"Der Typ ist nicht zulässig!"_s,
                                     u"Der Steuersatz (Prozentwert) ist nicht zulässig!"_s,
                                     u"Die verknüpfte Firma ist nicht vorhanden!"_s,
                                     u"Der nicht abziehbare Anteil (Steuer) ist nicht zulässig!"_s));
    ASSERT_TRUE(rate(u"N77"_s).Save(errors)) << said();
    EXPECT_FALSE(rate(u"n77"_s, 810).Save(errors)) << "accounts would not know which one is meant";
}

TEST_F(TaxRates, KeepTheirNameWhileItIsUsed)
{
    cSteuerSatz used = rate(u"Öko"_s);
    ASSERT_TRUE(used.Save(errors)) << said();
    EXPECT_EQ(used.beschreibung, u"Öko"_s);
    for (const char *table : {"BUCHUNGSLISTE", "BELEG"})
        execute(u"INSERT INTO %1 (Firma_id, Steuersatz) VALUES (1, 'Öko')"_s.arg(QString::fromLatin1(table)));
    // Bookings and receipts hold the name as text, so a new name would leave them without their
    // rate. The message names the stored 'Öko', not the new one.
    used.name = u"Andere"_s;
    EXPECT_FALSE(used.Save(errors));
    EXPECT_EQ(errors[1].msg, u"Der Steuersatz 'Öko' wird bereits in Belegen verwendet."_s);

    // The copy of a used one is free to take any name.
    cSteuerSatz copy(context);
    ASSERT_TRUE(copy.Duplicate(used.GetRowID(), errors));
    copy.name = u"Kopie"_s;
    EXPECT_TRUE(copy.Save(errors)) << said();
    EXPECT_TRUE(copy.Delete(errors)) << said();

    errors.clear();
    // The refused name is still in the object; loading brings back 'Öko' before the deletion is
    // tried.
    ASSERT_TRUE(used.Load(used.GetRowID(), errors));
    EXPECT_FALSE(used.Delete(errors));
    ASSERT_EQ(errors.size(), 3);
    EXPECT_EQ(errors[0].msg, u"Der Steuersatz 'Öko' wird bereits in Buchungen verwendet."_s);
    EXPECT_EQ(errors[2].msg, u"Datensatzprüfung (Tabelle STEUERSATZ, Zeile 1): Steuersatz 'Öko' kann nicht "
                             "gelöscht werden!"_s);
}

TEST_F(TaxRates, TakeTheirAccountsAlong)
{
    cSteuerSatz named = rate(u"VSt7"_s);
    ASSERT_TRUE(named.Save(errors)) << said();
    // 'vst7' of firm 1 belongs to the rate despite its letter case, 'VSt7' of firm 2 doesn't.
    execute(u"INSERT INTO KONTO (Firma_id, Bezeichnung, Steuersatz) VALUES (1, 'Taxi', 'vst7'), (2, 'Taxi', "
            u"'VSt7'), "
            "(1, 'Porto', '-')"_s);
    EXPECT_FALSE(named.Delete(errors));
    EXPECT_THAT(reasons(), testing::ElementsAre(u"Der Steuersatz 'VSt7' wird in Konten verwendet."_s,
                                                u"Steuersatz 'VSt7' kann nicht gelöscht werden!"_s));
    // Unlike bookings and receipts, accounts don't block a new name: Save writes it into those of
    // the same firm, while firm 2 keeps 'VSt7'.
    named.name = u"VSt7 neu"_s;
    ASSERT_TRUE(named.Save(errors)) << said();
    EXPECT_THAT(selected(u"SELECT Steuersatz FROM KONTO ORDER BY _rowid"_s),
                testing::ElementsAre(u"VSt7 neu"_s, u"VSt7"_s, u"-"_s));
    execute(u"DELETE FROM KONTO WHERE Bezeichnung = 'Taxi'"_s);
    EXPECT_TRUE(named.Delete(errors)) << said();
}
