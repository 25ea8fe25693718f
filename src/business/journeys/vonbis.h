// Values that belong together, while a journey or trip is entered.
#pragma once

#include <QDateTime>

template <class T>
struct VonBis {
    T von, bis;
    bool operator==(const VonBis &) const = default;
};

// The readings of the odometer, and what lies between them.
struct Kilometerangaben {
    double abfahrt = 0, ankunft = 0, gefahren = 0;
    bool operator==(const Kilometerangaben &) const = default;

    Kilometerangaben mitAbfahrt(double stand) const; // the arrival stays
    Kilometerangaben mitAnkunft(double stand) const; // none that isn't above the departure
    Kilometerangaben mitGefahren(double kilometer) const;
};

// More than a vehicle can drive in that time, as after a digit too many. Empty for what may be right.
QString zuVieleKilometer(int kilometer, const VonBis<QDateTime> &fahrt);

// Now, as the fields show it: without seconds.
QDateTime jetzt();

// At the times of what ended last, on the day after.
VonBis<QDateTime> amNaechstenTag(const VonBis<QDateTime> &zuletzt);
