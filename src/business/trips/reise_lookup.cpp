#include "business/trips/reise.h"
#include "core/numbers.h"

Selection Reisensuche::selection() const
{
    Selection selection{.order = order};
    if (von.isValid() && bis.isValid())
        selection.narrow(u"DatumVon >= ? AND DatumVon < ?"_s, {von, bis.addDays(1)});
    if (endeAb.isValid())
        selection.narrow(u"DatumBis >= ?"_s, {endeAb});
    if (status)
        selection.narrow(u"Status = ?"_s, {*status});
    if (art)
        selection.narrow(u"Art = ?"_s, {*art});
    selection.search({u"Vorlagetext"_s}, titel);
    selection.search({u"PersName"_s}, fahrer);
    selection.search({u"StartOrt"_s}, startort);
    selection.search({u"ZielOrt"_s}, zielort);
    selection.search({u"GrundDerReise"_s}, grund);
    selection.search({u"Kostenstelle"_s}, kostenstelle);
    selection.search({u"Notizen"_s}, notizen);
    if (mString::IsStringNumeric(text))
        selection.search({u"DatumVon"_s, u"DatumBis"_s}, formatNumber(mString::Val(text), u"#"));
    else
        selection.search({u"PersName"_s, u"DatumVon"_s, u"DatumBis"_s, u"GrundDerReise"_s, u"StartOrt"_s,
                          u"Notizen"_s, u"ZielOrt"_s},
                         text);
    return selection;
}

std::vector<cReise> cReise::GetList(const iQueryContext &context, ErrorList &errors,
                                    const Reisensuche &search)
{
    return list<cReise>(context, errors, search.selection());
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
