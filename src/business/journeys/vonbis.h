// Two fields that belong together, while a journey or trip is entered: what was entered last holds, and the
// other one follows it.
//
//     days = passend(days, VonBis<QDate>::Von); // the first day was entered
#pragma once

#include <QDateTime>

template <class T>
struct VonBis {
    enum Feld { Von, Bis };

    T von, bis;
    bool operator==(const VonBis &) const = default;
};

// None of them is missing while there is the other one.
VonBis<QDate> passend(VonBis<QDate> tage, VonBis<QDate>::Feld eingegeben);

// There are both or none. Only within a day does their order matter.
VonBis<QTime> passend(VonBis<QTime> zeiten, VonBis<QTime>::Feld eingegeben, bool amSelbenTag);

// The readings of the odometer, and what lies between them.
struct Kilometerangaben {
    double abfahrt = 0, ankunft = 0, gefahren = 0;
    bool operator==(const Kilometerangaben &) const = default;

    Kilometerangaben mitAbfahrt(double stand) const; // the arrival stays
    Kilometerangaben mitAnkunft(double stand) const; // none that isn't above the departure
    Kilometerangaben mitGefahren(double kilometer) const;
};

// Now, as the fields show it: without seconds.
QDateTime jetzt();

// At the times of what ended last, on the day after.
VonBis<QDateTime> amNaechstenTag(const VonBis<QDateTime> &zuletzt);
