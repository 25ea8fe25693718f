#include "business/journeys/eingaben.h"

#include "business/journeys/zwischenziel.h"
#include "persistence/lookup.h"

const Eingaben eingabenInFahrten = {.eintraege = {u"FAHRT"_s, u"Fahrstr"_s},
                                    .vorlagen = {u"FAHRTVORLAGE"_s, u"Fahrstr"_s},
                                    .grund = u"GrundDerFahrt"_s};
const Eingaben eingabenInReisen = {
    .eintraege = {u"REISE"_s, {}}, .vorlagen = {u"REISEVORLAGE"_s, u"Reise"_s}, .grund = u"GrundDerReise"_s};

static QStringList selectTexts(const iQueryContext &context, ErrorList &errors, const QString &sql,
                               const QVariantList &values)
{
    const Rows rows = context.GetDB().select(sql, values);
    if (!rows.ok())
        context.GetDB().addError(errors);
    return rows.texts();
}

cMenuList Eingaben::GetGruende(const iQueryContext &context, ErrorList &errors) const
{
    QStringList reasons;
    for (const QString &table : {eintraege.name, vorlagen.name})
        reasons +=
            selectTexts(context, errors,
                        u"SELECT DISTINCT %1 FROM %2 WHERE %1 <> '' AND Firma_id = ?"_s.arg(grund, table),
                        {context.GetFirmaID()});
    return cMenuList(sortedTexts(reasons));
}

// The index of the column alone has all texts in order, so that years of rows needn't be read.
cMenuList Eingaben::GetAdressen(const iQueryContext &context, ErrorList &errors, const QString &column,
                                int reiseArt) const
{
    QString own = u"%1 = entered AND Firma_id = ?"_s;
    QVariantList values{context.GetFirmaID()};
    if (reiseArt != 0) {
        own += u" AND Art BETWEEN 1 AND ?"_s;
        values << reiseArt;
    }
    const QString sql = u"SELECT (SELECT %1 FROM %2 WHERE "_s + own +
                        u" LIMIT 1) FROM (SELECT DISTINCT %1 AS entered FROM %2 WHERE %1 <> '')"_s;
    return cMenuList(sortedTexts(
        selectTexts(context, errors, sql.arg(eintraege.adressen + column, eintraege.name), values)));
}

static QList<cZwischenziel> enteredStops(const iQueryContext &context, ErrorList &errors,
                                         const QString &table)
{
    QList<cZwischenziel> stops;
    const QString sql = u"SELECT DISTINCT Zwischenziel FROM %1 WHERE Zwischenziel <> '' AND Firma_id = ?"_s;
    for (const QString &text : selectTexts(context, errors, sql.arg(table), {context.GetFirmaID()}))
        stops << cZwischenziel::SetZwischenziel(text);
    return stops;
}

QStringList Eingaben::GetZwischenziele(const iQueryContext &context, ErrorList &errors, int column) const
{
    constexpr QString cZwischenziel::*parts[] = {&cZwischenziel::plz, &cZwischenziel::ort,
                                                 &cZwischenziel::strasse};
    QStringList texts;
    for (const cZwischenziel &stop : enteredStops(context, errors, eintraege.name))
        texts << stop.*parts[column];
    return sortedTexts(texts);
}

QString Eingaben::GetValueOrt(const iQueryContext &context, ErrorList &errors, const QString &plz) const
{
    if (plz.isEmpty() || plz == u"-")
        return {};
    for (const Tabelle &table : {eintraege, vorlagen}) {
        for (const QString &end : {u"Start"_s, u"Ziel"_s}) {
            const QString column = table.adressen + end;
            const QStringList places = selectTexts(
                context, errors,
                u"SELECT %1Ort FROM %2 WHERE %1Plz = ? AND %1Ort <> '' LIMIT 1"_s.arg(column, table.name),
                {plz});
            if (!places.isEmpty())
                return places.first();
        }
    }
    for (const cZwischenziel &stop : enteredStops(context, errors, eintraege.name)) {
        if (sameText(stop.plz, plz) && !stop.ort.isEmpty())
            return stop.ort;
    }
    return {};
}
