// A bank of the directory "Blz.sdb", which comes with the program or was made by tools/bankcodes.cpp.
#pragma once

#include "core/errors.h"
#include "rules/rules.h"

#include <optional>
#include <vector>

struct cBlz {
    RowId rowid = 0;
    QString blz, bezeichnung, plz, ort, bic;

    // Whose code or postcode begins with the text, or whose name or town contains it; without one, all of the
    // country. No country stands for all of them, but then there must be a text.
    static std::vector<cBlz> GetList(ErrorList &errors, const QString &text, Country country);

    // By the bank code or else by the BIC. Says why there is none; a BIC that stands for several bank codes
    // doesn't tell which.
    static std::optional<cBlz> GetObject(ErrorList &errors, const QString &blzOrBic, Country country);
};
