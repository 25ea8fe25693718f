#include "records/jahreszahlen.h"

#include "core/session.h"
#include "database/transaction.h"

namespace {

struct DateColumn {
    const char16_t *table, *name;
    const char16_t *function; // that writes it as it is stored
};

constexpr DateColumn dateColumns[] = {
    {u"FAHRT", u"DatumVon", u"datetime"},
    {u"FAHRT", u"DatumBis", u"datetime"},
    {u"FAHRTPROTOKOLL", u"DatumVon", u"datetime"},
    {u"FAHRTPROTOKOLL", u"DatumBis", u"datetime"},
    {u"REISE", u"DatumVon", u"datetime"},
    {u"REISE", u"DatumBis", u"datetime"},
    {u"BELEG", u"Datum", u"date"},
    {u"BELEG", u"HotelAnkunft", u"date"},
    {u"BUCHUNGSLISTE", u"Datum", u"date"},
    {u"TAGESPAUSCHALE", u"Datum", u"date"},
};

bool moveDates(const iQueryContext &context, const QString &distance, ErrorList &errors)
{
    for (const DateColumn &column : dateColumns) {
        const QString sql = u"UPDATE %1 SET %2 = %3(%2, ?) WHERE Firma_id = ? AND %3(%2) IS NOT NULL"_s.arg(
            column.table, column.name, column.function);
        if (!context.GetDB().execute(sql, {distance, context.GetFirmaID()}))
            return context.GetDB().addError(errors);
    }
    return true;
}

} // namespace

void cBLFunctions::UpdateJahreszahlen(const iQueryContext &context, bool forward,
                                      const std::function<bool(ErrorList &)> &computeTrips)
{
    ErrorList errors;
    Transaction transaction(context.GetDB(), errors);
    if (transaction.isOpen() && moveDates(context, forward ? u"+1 year"_s : u"-1 year"_s, errors) &&
        computeTrips(errors) && transaction.commit())
        return Session::current().showAlert(u"Das Jahr konnte erfolgreich geändert werden!"_s);
    transaction.rollback();
    fail(errors, u"Das Jahr konnte nicht geändert werden!"_s);
    Session::current().showErrors(errors);
}
