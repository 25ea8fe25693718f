#include "persistence/conditions.h"

#include "core/numbers.h"

#include <QRegularExpression>

Selection matching(const Conditions &conditions, const Dictionary &values, const QString &order)
{
    Selection selection{.order = order};
    for (const Condition &condition : conditions)
        condition(selection, values);
    return selection;
}

Condition equals(const QString &value, const QString &column)
{
    return [=](Selection &selection, const Dictionary &values) {
        if (const QVariant wanted = values.value(value); wanted.toBool())
            selection.narrow(column + u" = ?"_s, {wanted});
    };
}

Condition oneOf(const QString &value, const QStringList &conditions)
{
    return [=](Selection &selection, const Dictionary &values) {
        const int number = values.value(value).toInt();
        if (number > 0 && number <= conditions.size())
            selection.narrow(conditions[number - 1]);
    };
}

// How the database has a day that people write as "5.11." or "5.11.2026"; empty for any other text.
static QString storedDay(const QString &text)
{
    static const QRegularExpression day(u"^(\\d\\d?)\\.(\\d\\d?)\\.(\\d{0,4})$"_s);
    const QStringList parts = day.match(text).capturedTexts();
    return parts.isEmpty() ? QString()
                           : u"%1%-%2-%3"_s.arg(parts[3], parts[2].rightJustified(2, u'0'),
                                                parts[1].rightJustified(2, u'0'));
}

Condition contains(const QString &value, const QStringList &columns, const QStringList &ofNumbers)
{
    return [=](Selection &selection, const Dictionary &values) {
        const QString text = values.text(value), day = storedDay(text);
        Selection found, ofDay;
        if (!ofNumbers.isEmpty() && mString::IsStringNumeric(text))
            found.search(ofNumbers, formatNumber(mString::Val(text), u"#"));
        else
            found.search(columns, text);
        ofDay.search(columns, day);
        if (!day.isEmpty())
            found = {.where = found.where + u" OR "_s + ofDay.where,
                     .values = found.values + ofDay.values,
                     .scans = true};
        selection.narrow(found);
    };
}

Condition withinPeriod(const QString &column)
{
    return [=](Selection &selection, const Dictionary &values) {
        const QDate von = values.value(u"p1Von"_s).toDate(), bis = values.value(u"p1Bis"_s).toDate();
        if (von.isValid() && bis.isValid()) // all years have no end
            selection.narrow(u"%1 >= ? AND %1 < ?"_s.arg(column), {von, bis.addDays(1)});
    };
}
