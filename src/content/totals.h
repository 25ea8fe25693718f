// The totals of what is selected in a page, for the info palette:
//
//     FireSummen({u"Fahrtenbuch"_s, {{u"Km Gesamt"_s, 12, Total::Kilometres}, {}, {u"Belege"_s, 5000}}});
//
// An empty row is a blank line.
#pragma once

#include "core/types.h"

#include <QMetaType>
#include <vector>

struct Total {
    enum Kind { Money, Kilometres, Percent }; // amounts and percentages are hundredths

    QString caption = {};
    double value = 0;
    Kind kind = Money;
    bool bold = false;
    bool operator==(const Total &) const = default;
};

struct Totals {
    QString title = {};
    std::vector<Total> rows = {};
    bool operator==(const Totals &) const = default;
};

Q_DECLARE_METATYPE(Totals)
