// What the texts call a kind of records: "Der Steuersatz", "Neuer Steuersatz", "die ausgewählten
// Steuersätze".
#pragma once

#include "core/types.h"

struct Noun {
    enum Gender { Der, Die, Das };
    enum Quantity { Few, Numerous }; // Numerous: texts say how many, as in "die 3 ausgewählten Fahrzeuge"

    Gender gender = Der;
    QString one, many = {};
    Quantity quantity = Few;
    QString data = {}; // all of them together, where that isn't their name: "Fahrzeugdaten"
    QString some = {}; // "Eine oder mehrere E-Mails", where texts don't call them "Datensätze"

    QString theOne() const; // begins a sentence
    QString newOne() const;
    QString selected(int count) const; // as the object of a sentence
};
