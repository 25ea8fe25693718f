// The kilometres of a trip while they are entered: the readings of the odometer, what was driven, and how
// much of it was private or on the way to work. After a field was left, the others follow:
//
//     km.gefahren = 300;
//     km.gefahrenGeaendert(true); // moves the reading at the arrival
#pragma once

#include "business/trips/mitfahrer.h"
#include "business/vehicles/kilometer.h"

class cFahrt;
class cReise;

struct Reisekilometer {
    int abfahrt = 0, ankunft = 0;
    int gefahren = 0, privat = 0, arbeit = 0;
    bool operator==(const Reisekilometer &) const = default;

    void abfahrtGeaendert();
    void ankunftGeaendert();
    void gefahrenGeaendert(bool readings); // they are entered too
    void privatGeaendert();
    void arbeitGeaendert();

    // Those of its journeys, in their order, in place of others. What was entered as private or as on the way
    // to work stays.
    void uebernehmen(const std::vector<cFahrt> &fahrten, const std::vector<cFahrt> &vorher);

    int dienstlich() const { return gefahren - privat - arbeit; }
    void begrenzen(cMitfahrer &passenger) const; // rode along on business only

private:
    void angleichen();
};

Kilometer GetKilometer(const cReise &trip); // what it drove, by kind
