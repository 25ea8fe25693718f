#include "business/trips/uebernachtungskosten.h"

#include "business/trips/triprules.h"
#include "business/vehicles/fahrer.h"

// Without the rate that the user may enter for the trip: it is paid besides in each way.
Uebernachtungskosten GetUebernachtungskosten(const cReise &trip, const Reisesaetze &rates)
{
    cReise other = trip;
    other.uebernachtung = {};
    const auto paidBy = [&](int modus) {
        other.modusUEKosten = modus;
        const Reisesummen sums = GetReisekostenabrechnung(other, rates).summen;
        return sums.uebernachtung.summe() + sums.hotel;
    };
    return {paidBy(cReise::Pauschal), paidBy(cReise::Einzelbeleg), paidBy(cReise::Kombiniert)};
}

bool zahltNurHotelbelege(const cReise &trip, Country country)
{
    const TripRules *rules = TripRules::of(country);
    return rules && rules->unternehmerNachBelegen && trip.fahrerStatus == cFahrer::Unternehmer;
}
