// What the texts call a kind of records: "Der Steuersatz", "Neuer Steuersatz", "die ausgewählten
// Steuersätze".
#pragma once

#include "core/types.h"

struct Noun {
    enum Gender { Der, Die, Das };

    Gender gender = Der;
    QString one, many;

    QString theOne() const; // begins a sentence
    QString newOne() const;
    QString selected(int count) const; // as the object of a sentence
};
