#include "business/vehicles/convertnummer.h"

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
    const QString group = Split(nummer).gruppe;
    const auto next = nextNumber(context, table, u"GruppeNr"_s,
                                 {.where = u"COALESCE(Gruppe, '') = ?"_s, .values = {group}});
    return next ? std::optional(cConvertNummer{group, *next}) : std::nullopt;
}

QString cConvertNummer::Join() const
{
    return gruppe + QString::number(gruppeNr);
}
