#include "persistence/conditions.h"

#include "core/numbers.h"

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

Condition contains(const QString &value, const QStringList &columns, const QStringList &ofNumbers)
{
    return [=](Selection &selection, const Dictionary &values) {
        const QString text = values.text(value);
        if (!ofNumbers.isEmpty() && mString::IsStringNumeric(text))
            selection.search(ofNumbers, formatNumber(mString::Val(text), u"#"));
        else
            selection.search(columns, text);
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
