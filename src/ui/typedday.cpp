#include "ui/typedday.h"

#include "core/datetime.h"
#include "core/numbers.h"

#include <QRegularExpression>

static QDate dayOf(QStringView day, QStringView month, QStringView year)
{
    return mDateTime::ParseDateSystem(u"%1.%2.%3"_s.arg(day, month, year));
}

// Digits without a separator: the day, two digits of the month, and the year where there is one.
static QDate dayOfDigits(const QString &digits, QDate before)
{
    const QDate near = before.isValid() ? before : mDateTime::GetCurrentDate();
    const QString year = QString::number(near.year());
    const QStringView all(digits);
    switch (all.size()) {
    case 1:
    case 2:
        return dayOf(all, QString::number(near.month()), year);
    case 3:
    case 4:
        return dayOf(all.chopped(2), all.last(2), year);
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

QDate typedDay(const QString &typed, QDate before)
{
    if (mString::IsStringNumeric(typed))
        return dayOfDigits(typed, before);
    QDate day = mDateTime::ConvertStringToDate(typed);
    // A day among other words, or with the time behind it, can only have been pasted.
    static const QRegularExpression whole(u"\\d+[./-]\\d+[./-]\\d+"_s);
    if (!day.isValid())
        day = mDateTime::ConvertStringToDate(whole.match(typed).captured());
    static const QRegularExpression separators(u"[/.,-]"_s);
    const QStringList fields = typed.split(separators, Qt::SkipEmptyParts);
    if (!day.isValid() && fields.size() == 2)
        day = dayOf(fields[0], fields[1], QString::number(mDateTime::GetCurrentDate().year()));
    return day;
}
