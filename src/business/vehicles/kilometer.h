// The kilometres of journeys by their kind, and their shares of the total.
#pragma once

struct Kilometer {
    double dienstlich = 0, privat = 0, arbeit = 0;
    bool operator==(const Kilometer &) const = default;
};

namespace mLookupAndFormat {

// In percent with up to three decimals, as whole numbers: 1250 for 12.5 with two. The last kind that there is
// takes what rounding leaves, so that they add up.
Kilometer KilometerGetAnteil(double total, const Kilometer &kilometres, int decimals = 2);

} // namespace mLookupAndFormat
