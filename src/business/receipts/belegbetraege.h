// What the amounts that are typed for a receipt come to, all in whole hundredths. Whether they were typed
// with or without the tax: entered again with it, what was stored gives the same.
#pragma once

class cSteuerSatz;

struct Belegeingabe {
    double betrag = 0, abzug = 0; // in its currency
    bool brutto = true;           // else both are without the tax
    double kurs = 1;              // so many of the currency for `faktor` of the firm's
    int faktor = 1;
    const cSteuerSatz *steuersatz = nullptr; // none
};

struct Belegbetraege {
    double betrag = 0, abzug = 0; // with the tax; no deduction that is higher than the amount
    double summeFW = 0;           // the one less the other
    double summeSW = 0;           // the same in the firm's currency; nothing without a rate
    double steuer = 0;            // in that
    bool operator==(const Belegbetraege &) const = default;
};

Belegbetraege GetBelegbetraege(const Belegeingabe &input);
