#include "business/trips/hotelmahlzeiten.h"

#include "business/trips/berechnung.h"

std::vector<int> GetHoteltage(const cReise &trip, const cBeleg &bill, QChar meal)
{
    std::vector<int> days;
    const QDate first = bill.hotelAnkunft.addDays(meal == u'F' ? 1 : 0), end = first.addDays(bill.hotelTage);
    for (int place = 0; place < int(trip.tagespauschalen.size()); ++place) {
        const QDate day = trip.tagespauschalen[place].datum;
        if (first.isValid() && first <= day && day < end)
            days.push_back(place);
    }
    return days;
}

// Where nights are paid at a flat rate, the bills for them and their deductions count for nothing.
bool istVerpflegungAbgezogen(const cReise &trip, const cBeleg &bill, const Reisesaetze &rates)
{
    if (!rates.regeln)
        return false;
    const auto takesOff = [&](const std::shared_ptr<cBeleg> &receipt) {
        return receipt->summeSW > 0 &&
               rates.regeln->isHotelVerpflegung(rates.konten->BelegartGetName(receipt->belegtext));
    };
    const bool isPaid = trip.modusUEKosten != cReise::Pauschal && !bill.keinBeleg;
    return (isPaid && bill.abzug() > 0) || std::ranges::any_of(trip.belege, takesOff);
}

// As when the deduction was entered after the meals.
bool istDoppeltGekuerzt(const cReise &trip, const Reisekostenabrechnung &result, const Reisesaetze &rates)
{
    const auto reduces = [&](const cBeleg &bill, const Mahlzeit &meal) {
        return std::ranges::any_of(GetHoteltage(trip, bill, meal.zeichen), [&](int place) {
            const cTagespauschale &day = trip.tagespauschalen[place];
            return meal.isIn(day.verpflegung) &&
                   std::ranges::any_of(result.reisekosten, [&](const cReisekosten &row) {
                       return row.art == cReisekosten::Kuerzung && row.kuerzung > 0 && row.datum == day.datum;
                   });
        });
    };
    return std::ranges::any_of(trip.belege, [&](const auto &bill) {
        return istVerpflegungAbgezogen(trip, *bill, rates) &&
               rates.regeln->isHotel(rates.konten->BelegartGetName(bill->belegtext)) &&
               std::ranges::any_of(mahlzeiten, [&](const Mahlzeit &meal) { return reduces(*bill, meal); });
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
