// A period as a user chose it, and the days that it stands for today.
#pragma once

#include "core/dictionary.h"
#include "filters/wirtschaftsjahr.h"

struct Period {
    enum ZEITRAUM_ART { JAHR, FREIE_EINGABE, ZURUECKLIEGEND, ALLE_JAHRE };

    int art = JAHR;
    int jahr = 0; // with a period in it
    int period = cWirtschaftsJahr::Jahr;
    DaySpan frei;
    int tageZurueck = 0;

    DaySpan tage; // what resolve() makes of the rest

    static Period of(DaySpan days);
    static Period ofMonth(QDate day);

    // A year or period that there isn't gives way to the present year. All years have a begin but no end.
    void resolve(const cWirtschaftsJahre &years);
    bool step(int direction, const cWirtschaftsJahre &years); // false: there is no such year
    void showYearOf(QDate day, const cWirtschaftsJahre &years);

    QString text() const; // for the user
    bool operator==(const Period &) const = default;

    // As a filter keeps it, under names that begin with "p1" or "p2".
    Dictionary values(const QString &prefix) const;
    static Period fromValues(const QString &prefix, const Dictionary &values);
};
