#include "business/trips/hotelmahlzeiten.h"

#include "business/trips/reisesaetze.h"
#include "business/trips/triprules.h"

std::vector<int> GetHotelnaechte(const cReise &trip, const cBeleg &bill)
{
    std::vector<int> nights;
    const QDate departure = bill.hotelAnkunft.addDays(bill.hotelTage);
    for (int place = 0; place < int(trip.tagespauschalen.size()); ++place) {
        const QDate day = trip.tagespauschalen[place].datum;
        if (bill.hotelAnkunft.isValid() && bill.hotelAnkunft <= day && day < departure)
            nights.push_back(place);
    }
    return nights;
}

// Where nights are paid at a flat rate, bills and their deductions count for nothing.
bool istVerpflegungAbgezogen(const cReise &trip, const cBeleg &bill, const Reisesaetze &rates)
{
    if (!rates.regeln || trip.modusUEKosten == cReise::Pauschal)
        return false;
    const auto takesOff = [&](const std::shared_ptr<cBeleg> &receipt) {
        return receipt->summeSW > 0 &&
               rates.regeln->isHotelVerpflegung(rates.konten->BelegartGetName(receipt->belegtext));
    };
    return (bill.abzug() > 0 && !bill.keinBeleg) || std::ranges::any_of(trip.belege, takesOff);
}

// As when the deduction was entered after the meals.
bool istDoppeltGekuerzt(const cReise &trip, const Reisekostenabrechnung &result, const Reisesaetze &rates)
{
    const auto isReduced = [&](int night) {
        return std::ranges::any_of(result.reisekosten, [&](const cReisekosten &row) {
            return row.art == cReisekosten::Kuerzung && row.kuerzung > 0 &&
                   row.datum == trip.tagespauschalen[night].datum;
        });
    };
    return std::ranges::any_of(trip.belege, [&](const auto &bill) {
        return istVerpflegungAbgezogen(trip, *bill, rates) &&
               rates.regeln->isHotel(rates.konten->BelegartGetName(bill->belegtext)) &&
               std::ranges::any_of(GetHotelnaechte(trip, *bill), isReduced);
    });
}

std::optional<bool> hatMahlzeit(const cReise &trip, const std::vector<int> &days, QChar meal)
{
    const auto with = std::ranges::count_if(
        days, [&](int day) { return trip.tagespauschalen[day].verpflegung.contains(meal); });
    return with == 0 || with == std::ssize(days) ? std::optional(with > 0) : std::nullopt;
}

QString mahlzeitenMit(const QString &meals, QChar meal, bool provided)
{
    QString result;
    for (const QChar letter : u"FMA"_s)
        result += (letter == meal ? provided : meals.contains(letter)) ? QString(letter) : QString();
    return result;
}
