#include "business/firm/jahreszahlen.h"

#include "core/session.h"
#include "database/transaction.h"

#include <algorithm>

namespace {

struct TableWithDates {
    QString name;
    bool withTime;
    QStringList columns;
};

const TableWithDates tables[] = {
    {u"FAHRT"_s, true, {u"DatumVon"_s, u"DatumBis"_s}},
    {u"FAHRTPROTOKOLL"_s, true, {u"DatumVon"_s, u"DatumBis"_s}},
    {u"REISE"_s, true, {u"DatumVon"_s, u"DatumBis"_s}},
    {u"BELEG"_s, false, {u"Datum"_s, u"HotelAnkunft"_s}},
    {u"BUCHUNGSLISTE"_s, false, {u"Datum"_s}},
    {u"TAGESPAUSCHALE"_s, false, {u"Datum"_s}},
};

} // namespace

bool cBLFunctions::UpdateJahreszahlenTable(Database &database, RowId firma, bool forward, bool withTime,
                                           ErrorList &errors, const QString &table,
                                           const QStringList &columns)
{
    QStringList moves; // an empty date stays as it is
    for (const QString &column : columns)
        moves << u"%1 = COALESCE(%2(%1, ?1), %1)"_s.arg(column, withTime ? u"datetime"_s : u"date"_s);
    return database.execute(u"UPDATE %1 SET %2 WHERE Firma_id = ?2"_s.arg(table, moves.join(u", ")),
                            {forward ? u"+1 year"_s : u"-1 year"_s, firma}) ||
           database.addError(errors);
}

void cBLFunctions::UpdateJahreszahlen(const iQueryContext &context, bool forward,
                                      const std::function<bool(ErrorList &)> &computeTrips)
{
    ErrorList errors;
    Transaction transaction(context.GetDB(), errors);
    const auto move = [&](const TableWithDates &table) {
        return UpdateJahreszahlenTable(context.GetDB(), context.GetFirmaID(), forward, table.withTime, errors,
                                       table.name, table.columns);
    };
    if (transaction.isOpen() && std::ranges::all_of(tables, move) && computeTrips(errors) &&
        transaction.commit())
        return Session::current().showAlert(u"Das Jahr konnte erfolgreich geändert werden!"_s);
    transaction.rollback();
    fail(errors, u"Das Jahr konnte nicht geändert werden!"_s);
    Session::current().showErrors(errors);
}
