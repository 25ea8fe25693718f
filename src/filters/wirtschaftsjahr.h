// The business years of a firm and their periods. They are not stored, but follow from the first one.
#pragma once

#include "core/datetime.h"
#include "core/menulist.h"

#include <optional>

struct DaySpan {
    QDate von, bis;
    bool operator==(const DaySpan &) const = default;
};

namespace mLookupAndFormat {

// The first and the last day of the business year with this day, where they begin in that month. With a year,
// of the one with the same day of that year.
QDate GetWjBeginn(QDate day, int firstMonth, int year = -1);
QDate GetWjEnde(QDate day, int firstMonth, int year = -1);

} // namespace mLookupAndFormat

// Twelve periods from its first day on, each up to the end of its month.
class cWirtschaftsJahr {
public:
    // Its periods, as menus and filters name them.
    enum ZEITRAUM_KEYS {
        Monat1 = 1,
        Monat12 = 12,
        Quartal1 = 13,
        Quartal4 = 16,
        Halbjahr1 = 17,
        Halbjahr2 = 18,
        Jahr = 19,
        FreieEingabe = 20,    // of some menus: no period, but any days
        Buchungsperiode = 21, // of menus for bookings: the whole year, from which nothing leads on
    };

    explicit cWirtschaftsJahr(QDate von);

    QDate von, bis;
    int number() const { return von.year(); }
    QString bezeichnung() const { return QString::number(number()); }

    std::optional<DaySpan> GetPeriodDates(int key) const;
    cMenuList PeriodeMenuList() const;

    // The key of the period of the same length before (-1) or behind (1) it, and the number of its year.
    static void step(int direction, int &key, int &year);
};

// From the firm's first year to the one that begins in the present calendar year.
class cWirtschaftsJahre : public QList<cWirtschaftsJahr> {
public:
    explicit cWirtschaftsJahre(QDate firstBegin, QDate today = mDateTime::GetCurrentDate());

    QDate today;
    std::optional<cWirtschaftsJahr> Get4ID(int number) const;
    std::optional<cWirtschaftsJahr> GetObjectByDate(QDate day) const;
    // Else today's, else the last; the calendar year for a firm without any.
    cWirtschaftsJahr GetObjectByDateOrAktuell(QDate day) const;
    cMenuList GetMenuList() const;
    cWirtschaftsJahre calendarYears() const; // in which they lie
};
