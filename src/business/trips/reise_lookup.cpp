#include "business/trips/reise.h"

const Conditions &cReise::conditions()
{
    static const Conditions table{
        withinPeriod(u"DatumVon"_s),
        oneOf(u"statusExport"_s, {u"Status = 0"_s, u"Status = 1"_s}),
        equals(u"art"_s, u"Art"_s),
        contains(u"titel"_s, {u"Vorlagetext"_s}),
        contains(u"fahrer"_s, {u"PersName"_s}),
        contains(u"startort"_s, {u"StartOrt"_s}),
        contains(u"zielort"_s, {u"ZielOrt"_s}),
        contains(u"grund"_s, {u"GrundDerReise"_s}),
        contains(u"kostenstelle"_s, {u"Kostenstelle"_s}),
        contains(u"notiz"_s, {u"Notizen"_s}),
        contains(u"subSearch"_s,
                 {u"PersName"_s, u"DatumVon"_s, u"DatumBis"_s, u"GrundDerReise"_s, u"StartOrt"_s,
                  u"Notizen"_s, u"ZielOrt"_s, u"Vorlagetext"_s, u"ReiseNr"_s},
                 {u"DatumVon"_s, u"DatumBis"_s, u"Vorlagetext"_s, u"ReiseNr"_s})};
    return table;
}

std::vector<cReise> cReise::GetList(const iQueryContext &context, ErrorList &errors, const Dictionary &search)
{
    return list<cReise>(context, errors, matching(conditions(), search, u"DatumVon"_s));
}

std::shared_ptr<cReise> cReise::GetObjectViaReiseID(const iQueryContext &context, ErrorList &errors,
                                                    RowId reise_id)
{
    return only<cReise>(context, errors, {.where = u"Reise_id = ?"_s, .values = {reise_id}});
}

// Only proposed to the user: where it can't be read, there is none.
static QDateTime latest(const iQueryContext &context, const QString &column,
                        const QString &condition = u"1"_s, const QVariantList &values = {})
{
    const QString sql = u"SELECT MAX(%1) FROM REISE WHERE %2 AND Firma_id = ?"_s.arg(column, condition);
    const Rows rows = context.GetDB().select(sql, values + QVariantList{context.GetFirmaID()});
    return mString::ConvertSQLStringToDateTime(rows.texts().value(0));
}

QDateTime cReise::GetLastDatumVon(const iQueryContext &context)
{
    return latest(context, u"DatumVon"_s);
}

QDateTime cReise::GetLastDatumBis(const iQueryContext &context)
{
    return latest(context, u"DatumBis"_s);
}

QDateTime cReise::GetLastDateForTraveller(const iQueryContext &context, const QString &personalNr)
{
    return latest(context, u"DatumBis"_s, u"PersNr_id = ?"_s, {personalNr});
}
