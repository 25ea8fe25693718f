/*
 * Computes the amounts of a receipt from what was typed, with or without tax, deduction and
 * foreign rate. GetBelegbetraege works on plain values, so no database is needed. One test
 * compares fixed results, the other feeds results back in and expects no cent to move.
 */
#include "business/masterdata/steuersatz.h"
#include "business/receipts/belegbetraege.h"
#include "core/numbers.h"

#include <gmock/gmock.h>

static cSteuerSatz taxRate(int percent, bool ofGross = false)
{
    cSteuerSatz rate{iQueryContext()};
    rate.prozent = percent;
    rate.berechnung = ofGross;
    return rate;
}

TEST(AmountsOfReceipts, AreTypedWithOrWithoutTheTax)
{
    const cSteuerSatz rate = taxRate(770);
    struct Case {
        Belegeingabe typed;
        Belegbetraege expected;
    };
    // The expected values stand as amount, deduction, sum, sum in the firm's currency and tax.
    // Typed without tax, 10800 and 800 are raised separately to 11632 and 862, and their
    // difference 10770 holds 770 of tax. A deduction above the amount is dropped, and a rate of 0
    // gives no sum in the firm's currency.
    const Case cases[] = {
        {{.betrag = 10750, .abzug = 750}, {10750, 750, 10000, 10000, 0}},
        {{.betrag = 10000, .steuersatz = &rate}, {10000, 0, 10000, 10000, 715}},
        {{.betrag = 10000, .brutto = false, .steuersatz = &rate}, {10770, 0, 10770, 10770, 770}},
        {{.betrag = 10800, .abzug = 800, .brutto = false, .steuersatz = &rate},
         {11632, 862, 10770, 10770, 770}},
        {{.betrag = 5000, .abzug = 6000}, {5000, 0, 5000, 5000, 0}},
        {{.betrag = 9000, .kurs = 0.9}, {9000, 0, 9000, 10000, 0}},
        {{.betrag = 9000, .kurs = 0}, {9000, 0, 9000, 0, 0}},
        {{.betrag = 16000, .brutto = false, .kurs = 160, .faktor = 100, .steuersatz = &rate},
         {17232, 0, 17232, 10770, 770}},
        {{.betrag = -10000, .steuersatz = &rate}, {-10000, 0, -10000, -10000, -715}},
        {{.betrag = 1234.6}, {1235, 0, 1235, 1235, 0}},
    };
    for (const auto &[typed, expected] : cases) {
        const Belegbetraege result = GetBelegbetraege(typed);
        EXPECT_EQ(result.betrag, expected.betrag);
        EXPECT_EQ(result.abzug, expected.abzug);
        EXPECT_EQ(result.summeFW, expected.summeFW);
        EXPECT_EQ(result.summeSW, expected.summeSW);
        EXPECT_EQ(result.steuer, expected.steuer);
    }
}

// What was typed without the tax stands in the fields with it when the receipt is opened again.
TEST(AmountsOfReceipts, StayTheSameWhenTheyAreEnteredAgain)
{
    for (const bool ofGross : {false, true}) {
        for (const int percent : {250, 770, 810, 1900}) {
            const cSteuerSatz rate = taxRate(percent, ofGross);
            for (double amount = 1; amount < 3000; ++amount) {
                Belegeingabe typed{.betrag = amount,
                                   .abzug = amount / 3,
                                   .brutto = false,
                                   .kurs = 0.93,
                                   .steuersatz = &rate};
                const Belegbetraege stored = GetBelegbetraege(typed);
                // The stored amounts include the tax, so they go in again as gross ones. Rounding
                // once more must not shift them.
                typed.betrag = stored.betrag;
                typed.abzug = stored.betrag - stored.summeFW;
                typed.brutto = true;
                ASSERT_EQ(GetBelegbetraege(typed), stored) << percent << ' ' << amount;

                // The tax must be exactly what was added: at 7.7 %, 10 becomes 11, and 11 * 770 /
                // 10770 = 0.79 rounds to the same 1. No foreign rate is given here, as the tax is
                // in the firm's currency and couldn't be compared otherwise.
                const Belegbetraege own =
                    GetBelegbetraege({.betrag = amount, .brutto = false, .steuersatz = &rate});
                ASSERT_EQ(own.steuer, own.betrag - amount) << percent << ' ' << amount;
            }
        }
    }
}
