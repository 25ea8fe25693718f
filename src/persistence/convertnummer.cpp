#include "persistence/convertnummer.h"

#include "core/numbers.h"

cConvertNummer cConvertNummer::Split(const QString &nummer)
{
    qsizetype digits = nummer.size();
    while (digits > 0 && mString::IsChrNumeric(nummer[digits - 1]))
        --digits;
    bool fits = false;
    const int number = nummer.mid(digits).toInt(&fits);
    if (!fits && digits < nummer.size())
        return {nummer, 0};
    return {nummer.left(digits), number};
}

std::optional<cConvertNummer> cConvertNummer::Next(const iQueryContext &context, const FieldTable &table,
                                                   const QString &nummer)
{
    cConvertNummer next{Split(nummer).gruppe, 1};
    QVariantList stored{next.gruppe};
    if (next.gruppe.isEmpty())
        stored << QVariant(); // as older files have it
    for (const QVariant &group : stored) {
        const auto number =
            nextNumber(context, table, u"GruppeNr"_s, {.where = u"Gruppe IS ?"_s, .values = {group}});
        if (!number)
            return {};
        next.gruppeNr = std::max(next.gruppeNr, *number);
    }
    return next;
}

QString cConvertNummer::Join() const
{
    return gruppe + QString::number(gruppeNr);
}
