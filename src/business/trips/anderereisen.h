// Other trips of a trip's traveller on its days. One of them may be a mistake, and a day has its meals only
// once:
//
//     const AndereReisen others(trip, errors);
//     remarks << others.zugleich() << others.doppelterTag(result, rates);
#pragma once

#include "business/trips/abrechnung.h"

class AndereReisen {
public:
    AndereReisen(const cReise &trip, ErrorList &errors); // the trip must outlive them

    // Each names one of them, or is empty.
    QString zugleich(bool isWhole = false) const; // or only one that lies within the trip, or around it
    QString doppelterTag(const Reisekostenabrechnung &result, const Reisesaetze &rates) const;
    QString gemeinsamerTag(const Reisesaetze &rates) const; // whose meals are paid if they are one trip

private:
    const cReise &m_trip;
    std::vector<cReise> m_others; // with their days
};
