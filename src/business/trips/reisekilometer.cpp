#include "business/trips/reisekilometer.h"

#include "business/journeys/fahrt.h"
#include "business/trips/reise.h"
#include "core/numbers.h"

void Reisekilometer::abfahrtGeaendert()
{
    if (ankunft < abfahrt || gefahren != 0)
        ankunft = abfahrt + gefahren;
    else
        gefahren = ankunft - abfahrt;
    if (gefahren > 0)
        angleichen();
}

void Reisekilometer::ankunftGeaendert()
{
    if (ankunft < abfahrt)
        ankunft = gefahren = 0;
    else
        gefahren = ankunft - abfahrt;
    if (gefahren > 0) // else a reading is still to come
        angleichen();
}

void Reisekilometer::gefahrenGeaendert(bool readings)
{
    if (readings)
        ankunft = abfahrt + gefahren;
    angleichen();
}

// Of two that don't fit together, the one that was entered last gives way.
void Reisekilometer::privatGeaendert()
{
    if (gefahren < privat + arbeit)
        privat = 0;
    angleichen();
}

void Reisekilometer::arbeitGeaendert()
{
    if (gefahren < privat + arbeit)
        arbeit = 0;
    angleichen();
}

void Reisekilometer::angleichen()
{
    if (gefahren < privat)
        privat = 0;
    if (gefahren < privat + arbeit)
        arbeit = 0;
}

static int sumOf(const std::vector<cFahrt> &fahrten, cFahrt::Art art)
{
    int sum = 0;
    for (const cFahrt &journey : fahrten)
        sum += journey.art == art ? journey.GetKmGefahren() : 0;
    return sum;
}

void Reisekilometer::uebernehmen(const std::vector<cFahrt> &fahrten, const std::vector<cFahrt> &vorher)
{
    abfahrt = fahrten.empty() ? 0 : fahrten.front().kmstandabfahrt;
    ankunft = fahrten.empty() ? 0 : fahrten.back().kmstandankunft;
    gefahren = ankunft - abfahrt;
    for (const auto &[km, art] : {std::pair(&privat, cFahrt::Privat), {&arbeit, cFahrt::Arbeit}}) {
        if (*km == 0 || *km == sumOf(vorher, art))
            *km = sumOf(fahrten, art);
    }
    angleichen();
}

void Reisekilometer::begrenzen(cMitfahrer &passenger) const
{
    const int most = std::max(0, dienstlich());
    if (mString::iCDbl(passenger.km) <= most)
        return;
    passenger.km = QString::number(most);
    if (mString::iCDbl(passenger.inland) > most)
        passenger.inland = u"0"_s;
}

Kilometer GetKilometer(const cReise &trip)
{
    return {double(trip.kmreiseges - trip.kmPrivat - trip.kmArbeit), double(trip.kmPrivat),
            double(trip.kmArbeit)};
}
