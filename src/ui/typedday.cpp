#include "ui/typedday.h"

#include "core/datetime.h"
#include "core/numbers.h"

#include <QRegularExpression>

static QDate dayOf(QStringView day, QStringView month, QStringView year)
{
    return mDateTime::ParseDateSystem(u"%1.%2.%3"_s.arg(day, month, year));
}

// In the year that is nearest to the beginning; without one in the year of the other day.
static QDate dayOfYear(QStringView day, QStringView month, QDate beginning, QDate other)
{
    if (!beginning.isValid())
        return dayOf(day, month, QString::number(other.year()));
    const int months = beginning.month() - month.toInt();
    const int years = months >= 6 ? 1 : months < -6 ? -1 : 0;
    return dayOf(day, month, QString::number(beginning.year() + years));
}

// Digits without a separator: the day, two digits of the month, and the year where there is one.
static QDate dayOfDigits(const QString &digits, QDate before, QDate beginning)
{
    const QDate known = before.isValid() ? before : mDateTime::GetCurrentDate();
    const QStringView all(digits);
    switch (all.size()) {
    case 1:
    case 2: {
        const bool isInMonth = beginning.isValid() && all.toInt() >= beginning.day();
        return dayOfYear(all, QString::number((isInMonth ? beginning : known).month()), beginning, known);
    }
    case 3:
    case 4:
        return dayOfYear(all.chopped(2), all.last(2), beginning, known);
    case 5:
    case 6:
        return dayOf(all.chopped(4), all.chopped(2).last(2), all.last(2));
    case 7:
    case 8:
        return dayOf(all.chopped(6), all.chopped(4).last(2), all.last(4));
    default:
        return {};
    }
}

QDate typedDay(const QString &typed, QDate before, QDate beginning)
{
    if (mString::IsStringNumeric(typed))
        return dayOfDigits(typed, before, beginning);
    QDate day = mDateTime::ConvertStringToDate(typed);
    // A day among other words, or with the time behind it, can only have been pasted.
    static const QRegularExpression whole(u"\\d+[./-]\\d+[./-]\\d+"_s);
    if (!day.isValid())
        day = mDateTime::ConvertStringToDate(whole.match(typed).captured());
    static const QRegularExpression separators(u"[/.,-]"_s);
    const QStringList fields = typed.split(separators, Qt::SkipEmptyParts);
    if (!day.isValid() && fields.size() == 2)
        day = dayOfYear(fields[0], fields[1], beginning, mDateTime::GetCurrentDate());
    return day;
}
