// Whose rules hold for a firm. Decided once, from the edition and the firm's country; everything that differs
// between the countries is a table indexed by the answer.
#pragma once

#include "core/edition.h"
#include "core/text.h"

// The numbers are stored with flat rates.
enum class Country { None, Germany, Austria, Switzerland };

Country countryOf(QStringView name); // of a firm, as "Schweiz"
QString currencyOf(Country country); // the code of the official one

struct Rules {
    Country land = Country::None;       // flat rates, sums and the names of account groups
    Country belegarten = Country::None; // the names of receipt types, and which there are
    bool fahrzeuggewichte = false;      // vehicles must have them
};

// The Swiss edition knows only Swiss rules. In the other one a Swiss firm has the German receipt types.
Rules rules(Edition edition, Country country);
