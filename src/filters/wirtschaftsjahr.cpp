/*
 * Calculates business years and their periods from dates. A year is known by the calendar year in
 * which it begins, and this number links GetWjBeginn(), Get4ID() and step(). Periods are found by
 * key in one table, which their days, the menu and the steps share.
 */
#include "filters/wirtschaftsjahr.h"

namespace {

struct PeriodKind {
    int first, last; // keys
    int months;
    const char16_t *name; // of one of them, with its number; months have names of their own
};

// The keys of a kind have no gaps, as a period's place is calculated from them, and the kinds
// stand in the order of the menu.
constexpr PeriodKind periodKinds[] = {
    {cWirtschaftsJahr::Jahr, cWirtschaftsJahr::Jahr, 12, u"Jahr"},
    {cWirtschaftsJahr::Halbjahr1, cWirtschaftsJahr::Halbjahr2, 6, u"%1. Halbjahr"},
    {cWirtschaftsJahr::Quartal1, cWirtschaftsJahr::Quartal4, 3, u"%1. Quartal"},
    {cWirtschaftsJahr::Monat1, cWirtschaftsJahr::Monat12, 1, nullptr},
};

const PeriodKind *kindOf(int key)
{
    for (const PeriodKind &kind : periodKinds)
        if (kind.first <= key && key <= kind.last)
            return &kind;
    return nullptr;
}

QDate monthBegin(QDate day, int later = 0)
{
    return QDate(day.year(), day.month(), 1).addMonths(later);
}

} // namespace

// The year ends with a month even if von lies within one: 15 March 2024 leads to 28 February 2025.
cWirtschaftsJahr::cWirtschaftsJahr(QDate von) : von(von), bis(monthBegin(von, 12).addDays(-1)) {}

QDate mLookupAndFormat::GetWjBeginn(QDate day, int firstMonth, int year)
{
    if (year >= 0 && day.isValid())
        day = QDate(year, day.month(), 1).addDays(day.day() - 1); // 29 February may become 1 March
    // Months before firstMonth belong to the year that began in the calendar year before: with 7,
    // 3 February 2025 gives 1 July 2024.
    return day.isValid() ? QDate(day.year() - (day.month() < firstMonth), firstMonth, 1) : QDate();
}

QDate mLookupAndFormat::GetWjEnde(QDate day, int firstMonth, int year)
{
    return cWirtschaftsJahr(GetWjBeginn(day, firstMonth, year)).bis;
}

std::optional<DaySpan> cWirtschaftsJahr::GetPeriodDates(int key) const
{
    if (key == Buchungsperiode)
        return DaySpan{von, bis};
    const PeriodKind *kind = kindOf(key);
    if (!kind)
        return {};
    // Key 14, the second quarter, has (14 - 13) * 3 = 3 months before it: October to December in a
    // year from July. If von is the 15th, std::max keeps the first period from beginning on the
    // 1st.
    const int before = (key - kind->first) * kind->months;
    return DaySpan{std::max(von, monthBegin(von, before)),
                   monthBegin(von, before + kind->months).addDays(-1)};
}

cMenuList cWirtschaftsJahr::PeriodeMenuList() const
{
    const auto nameOf = [this](const PeriodKind &kind, int place) {
        return kind.name ? QString::fromUtf16(kind.name).replace(u"%1"_s, QString::number(place + 1))
                         : mDateTime::GetMonthName(monthBegin(von, place).month());
    };
    cMenuList menu;
    for (const PeriodKind &kind : periodKinds) {
        if (!menu.isEmpty())
            menu.AddSeparator();
        for (int key = kind.first; key <= kind.last; ++key)
            menu.AddRow(nameOf(kind, key - kind.first), key);
    }
    return menu;
}

void cWirtschaftsJahr::step(int direction, int &key, int &year)
{
    const PeriodKind *kind = kindOf(key);
    if (!kind)
        return;
    // The direction has to be -1 or 1, as the wrap goes just to the other end. 16 + 1 = 17 is no
    // quarter, so it becomes 13 of the next year.
    key += direction;
    if (key < kind->first || key > kind->last) {
        key = direction < 0 ? kind->last : kind->first;
        year += direction;
    }
}

cWirtschaftsJahre::cWirtschaftsJahre(QDate firstBegin, QDate today) : today(today)
{
    // In March 2025 the year from July 2025 is in the list already. If the firm begins in a later
    // calendar year, the list stays empty.
    for (int year = firstBegin.year(); year <= today.year(); ++year)
        append(cWirtschaftsJahr({year, firstBegin.month(), 1}));
}

std::optional<cWirtschaftsJahr> cWirtschaftsJahre::Get4ID(int number) const
{
    for (const cWirtschaftsJahr &year : *this)
        if (year.number() == number)
            return year;
    return {};
}

std::optional<cWirtschaftsJahr> cWirtschaftsJahre::GetObjectByDate(QDate day) const
{
    if (isEmpty() || !day.isValid())
        return {};
    return Get4ID(mLookupAndFormat::GetWjBeginn(day, first().von.month()).year());
}

cWirtschaftsJahr cWirtschaftsJahre::GetObjectByDateOrAktuell(QDate day) const
{
    for (const QDate wanted : {day, today}) {
        if (const auto year = GetObjectByDate(wanted))
            return *year;
    }
    // Today can lie before the first year: in March 2025, for a firm that begins in July 2025.
    return isEmpty() ? cWirtschaftsJahr({today.year(), 1, 1}) : last();
}

cWirtschaftsJahre cWirtschaftsJahre::calendarYears() const
{
    if (isEmpty())
        return *this;
    cWirtschaftsJahre years({first().number(), 1, 1}, today);
    // The last year begins in today's calendar year and ends at the latest in the next one, so one
    // more is enough.
    if (const int end = last().bis.year(); end > today.year())
        years.append(cWirtschaftsJahr({end, 1, 1}));
    return years;
}

cMenuList cWirtschaftsJahre::GetMenuList() const
{
    cMenuList menu;
    for (const cWirtschaftsJahr &year : *this)
        menu.AddRow(year.bezeichnung(), year.number());
    if (menu.isEmpty()) // the firm has yet to begin
        menu.AddRow(QString::number(today.year()), today.year());
    return menu;
}
