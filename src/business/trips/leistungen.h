// The flat rates that Germany and Switzerland pay alike, before those that a country has besides.
#pragma once

#include "business/trips/triprules.h"

#include <algorithm>
#include <array>

struct Leistungskonten {
    TripRules::Konten uebernachtung, verpflegung, kilometer;
};

template <size_t Count = 0>
constexpr auto leistungenMit(const Leistungskonten &accounts,
                             const std::array<TripRules::Leistung, Count> &others = {})
{
    using S = Reisesummen;
    using B = cBuchungsliste;
    std::array<TripRules::Leistung, 5 + Count> all{{
        {u"UPI", u"Übernachtung (Inland)", u"Übernachtung Pauschal (Inland)", B::Uebernachtung,
         accounts.uebernachtung, [](const S &s) { return s.uebernachtung.inland; }},
        {u"UPA", u"Übernachtung (Ausland)", u"Übernachtung Pauschal (Ausland)", B::Uebernachtung,
         accounts.uebernachtung, [](const S &s) { return s.uebernachtung.ausland; }},
        {u"VPI", u"Verpflegung (Inland)", u"Verpflegung Pauschal (Inland)", B::Verpflegung,
         accounts.verpflegung, [](const S &s) { return s.verpflegung.inland; }},
        {u"VPA", u"Verpflegung (Ausland)", u"Verpflegung Pauschal (Ausland)", B::Verpflegung,
         accounts.verpflegung, [](const S &s) { return s.verpflegung.ausland; }},
        {u"KMP", u"Kilometergeld", u"Kilometergeld", B::Fahrtkosten, accounts.kilometer,
         [](const S &s) { return s.kmGeld; }},
    }};
    std::ranges::copy(others, all.begin() + 5);
    return all;
}
