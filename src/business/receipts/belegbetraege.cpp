#include "business/receipts/belegbetraege.h"

#include "business/masterdata/steuersatz.h"
#include "core/numbers.h"

Belegbetraege GetBelegbetraege(const Belegeingabe &input)
{
    const cSteuerSatz *rate = input.steuersatz;
    const auto gross = [&](double amount) {
        return rate && !input.brutto ? rate->CalcSteuer(roundHalfUp(amount), false).varBruttobetrag
                                     : roundHalfUp(amount);
    };
    Belegbetraege result;
    result.betrag = gross(input.betrag);
    result.abzug = input.abzug > input.betrag ? 0 : gross(input.abzug);
    result.summeFW = result.betrag - result.abzug;
    if (input.kurs != 0)
        result.summeSW = roundHalfUp(result.summeFW / input.kurs * input.faktor);
    if (rate)
        result.steuer = rate->CalcSteuer(result.summeSW, true).varSteuerbetrag;
    return result;
}
