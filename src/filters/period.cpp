/*
 * Turns a choice of period into days. resolve() reads art and the fields that belong to it and
 * writes tage; of() and fromValues() don't call it, so the caller has to before tage fits today.
 * step() and showYearOf() change the choice and resolve it again.
 */
#include "filters/period.h"

Period Period::of(DaySpan days)
{
    Period period;
    period.art = FREIE_EINGABE;
    period.frei = days;
    return period;
}

Period Period::ofMonth(QDate day)
{
    // The month is taken as the first one of a year that begins with it: 17 March gives 1 to 31
    // March.
    return of(*cWirtschaftsJahr({day.year(), day.month(), 1}).GetPeriodDates(cWirtschaftsJahr::Monat1));
}

void Period::resolve(const cWirtschaftsJahre &years)
{
    const QDate today = years.today;
    const cWirtschaftsJahr present = years.GetObjectByDateOrAktuell(today);
    const DaySpan all =
        years.isEmpty() ? DaySpan{present.von, present.bis} : DaySpan{years.first().von, years.last().bis};
    switch (art) {
    case FREIE_EINGABE: {
        const QDate von = frei.von.isValid() ? frei.von : all.von;
        const QDate bis = frei.bis.isValid() ? frei.bis : all.bis;
        tage = {std::min(von, bis), std::max(von, bis)};
        return;
    }
    case ZURUECKLIEGEND:
        // Today counts as well: 7 days back make a span of 8 days, 0 makes today alone.
        tage = {today.addDays(-tageZurueck), today};
        return;
    case ALLE_JAHRE:
        tage = {all.von, {}};
        return;
    default:
        // Unknown kinds end here too. What was not found is replaced in jahr and period, so that
        // they name the days in tage: key 20 has no days and becomes the whole year.
        art = JAHR;
        const cWirtschaftsJahr year = years.Get4ID(jahr).value_or(present);
        jahr = year.number();
        if (!year.GetPeriodDates(period))
            period = cWirtschaftsJahr::Jahr;
        tage = *year.GetPeriodDates(period);
    }
}

bool Period::step(int direction, const cWirtschaftsJahre &years)
{
    // Works on copies, so that nothing changes when the year is missing, as after Monat12 of the
    // last one.
    int otherPeriod = period, otherYear = jahr;
    cWirtschaftsJahr::step(direction, otherPeriod, otherYear);
    if (!years.Get4ID(otherYear))
        return false;
    period = otherPeriod;
    jahr = otherYear;
    resolve(years);
    return true;
}

// A trip may be planned for a year that can't be chosen yet: its days are entered.
void Period::showYearOf(QDate day, const cWirtschaftsJahre &years)
{
    const int firstMonth = years.GetObjectByDateOrAktuell(years.today).von.month();
    // With years that begin in July, 3 February 2027 belongs to the one from 1 July 2026. If the
    // list lacks it, its days up to 30 June 2027 are entered.
    const cWirtschaftsJahr year(mLookupAndFormat::GetWjBeginn(day, firstMonth));
    art = years.Get4ID(year.number()) ? JAHR : FREIE_EINGABE;
    if (art == JAHR) {
        jahr = year.number();
        period = cWirtschaftsJahr::Jahr;
    } else {
        frei = {year.von, year.bis};
    }
    resolve(years);
}

QString Period::text() const
{
    const QString von = mDateTime::MidDate(tage.von);
    if (!tage.bis.isValid())
        return u"ab "_s + von;
    return tage.von == tage.bis ? von : von + u" - "_s + mDateTime::MidDate(tage.bis);
}

Dictionary Period::values(const QString &prefix) const
{
    // The year goes in as text, the type that cFilterBase declares for WJahr.
    return {
        {prefix + u"ZeitraumArt"_s, art},  {prefix + u"Von"_s, tage.von},
        {prefix + u"Bis"_s, tage.bis},     {prefix + u"VonFrei"_s, frei.von},
        {prefix + u"BisFrei"_s, frei.bis}, {prefix + u"WJahr"_s, QString::number(jahr)},
        {prefix + u"Period"_s, period},    {prefix + u"TageZurueck"_s, tageZurueck},
    };
}

Period Period::fromValues(const QString &prefix, const Dictionary &values)
{
    const auto value = [&](const QString &name) { return values.value(prefix + name); };
    const auto days = [&](const QString &von, const QString &bis) {
        return DaySpan{value(von).toDate(), value(bis).toDate()};
    };
    Period period;
    // Missing or unreadable numbers become 0. For a year or period of 0, resolve() takes the
    // present year or the whole year.
    period.art = value(u"ZeitraumArt"_s).toInt();
    period.jahr = value(u"WJahr"_s).toInt();
    period.period = value(u"Period"_s).toInt();
    period.frei = days(u"VonFrei"_s, u"BisFrei"_s);
    period.tageZurueck = value(u"TageZurueck"_s).toInt();
    period.tage = days(u"Von"_s, u"Bis"_s);
    return period;
}
