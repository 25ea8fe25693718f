// What a firm pays its travellers by, read once for many trips:
//
//     const auto rates = ofFirm<Reisesaetze>(context, errors); // nothing when they can't be read
//     for (const cReise &trip : trips)
//         payout += GetReisekostenabrechnung(trip, *rates).auszahlung;
#pragma once

#include "business/masterdata/konto.h"
#include "business/masterdata/pauschalen.h"
#include "business/masterdata/steuersatz.h"
#include "business/vehicles/fahrzeug.h"
#include "persistence/reference.h"

struct TripRules;

struct Reisesaetze {
    Reisesaetze(const iQueryContext &context, ErrorList &errors);

    QString land;                      // where the firm is
    const TripRules *regeln = nullptr; // none for a country without rules in this edition
    bool brummiRegel = true;           // a night at the wheel joins its two days
    Country belegarten = Country::None;

    std::shared_ptr<const Pauschalen> pauschalen;
    std::shared_ptr<const Steuersaetze> steuersaetze;
    std::shared_ptr<const Konten> konten;
    std::shared_ptr<const Referenced<cFahrzeug>> fahrzeuge;

    int gewicht(RowId fahrzeug) const; // in kilograms; 0 without one
    // Of an allowance's account, in the bookings and where one trip is settled.
    QString steuersatzVon(const QString &konto) const;

    // The firm's currency.
    QString waehrung;
    double kurs = 1;
    int faktor = 1;
};

// The messages that Reisekostenabrechnung::fehlendeSaetze holds, of one trip or of several.
void reportFehlendeSaetze(const Dictionary &missing, ErrorList &errors);
