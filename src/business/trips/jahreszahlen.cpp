#include "business/trips/jahreszahlen.h"

#include "business/trips/reise.h"
#include "core/progress.h"
#include "core/session.h"

static bool moveDates(const iQueryContext &context, bool forward, ErrorList &errors)
{
    struct Dates {
        QString table, sqlFunction;
        QStringList columns;
    };
    const QString day = u"date"_s, moment = u"datetime"_s;
    const Dates all[] = {
        {u"FAHRT"_s, moment, {u"DatumVon"_s, u"DatumBis"_s}},
        {u"FAHRTPROTOKOLL"_s, moment, {u"DatumVon"_s, u"DatumBis"_s}},
        {u"REISE"_s, moment, {u"DatumVon"_s, u"DatumBis"_s}},
        {u"BELEG"_s, day, {u"Datum"_s, u"HotelAnkunft"_s}},
        {u"BUCHUNGSLISTE"_s, day, {u"Datum"_s}},
        {u"TAGESPAUSCHALE"_s, day, {u"Datum"_s}},
        {u"TAGESPAUSCHALE"_s, moment, {u"GrenzeHin"_s, u"GrenzeZurueck"_s}},
    };
    return std::ranges::all_of(all, [&](const Dates &dates) {
        // Who has one open must read it again. An empty date stays as it is.
        QStringList moves{u"_version = _version + 1"_s};
        for (const QString &column : dates.columns)
            moves << u"%1 = COALESCE(%2(%1, ?1), %1)"_s.arg(column, dates.sqlFunction);
        return context.GetDB().execute(
                   u"UPDATE %1 SET %2 WHERE Firma_id = ?2"_s.arg(dates.table, moves.join(u", ")),
                   {forward ? u"+1 year"_s : u"-1 year"_s, context.GetFirmaID()}) ||
               context.GetDB().addError(errors);
    });
}

static bool computeTrips(const iQueryContext &context, ErrorList &errors)
{
    const qsizetype before = errors.size();
    std::vector<cReise> trips = cReise::GetList(context, errors);
    if (!cReise::LoadAbrechnungen(trips, errors))
        return false;
    runWithProgress({.title = u"Reisen berechnen..."_s, .maximum = qsizetype(trips.size()), .canStop = false},
                    [&](Progress &progress) {
                        for (cReise &trip : trips) {
                            if (trip.SetTagesangaben(false, errors) && trip.SetAbwesenheit(errors))
                                trip.Save(errors);
                            progress.step();
                        }
                    });
    return errors.size() == before;
}

void cBLFunctions::UpdateJahreszahlen(const iQueryContext &context, bool forward)
{
    ErrorList errors;
    Transaction transaction(context.GetDB(), errors);
    if (transaction.isOpen() && moveDates(context, forward, errors) && computeTrips(context, errors) &&
        transaction.commit())
        return Session::current().showAlert(u"Das Jahr konnte erfolgreich geändert werden!"_s);
    transaction.rollback();
    fail(errors, u"Das Jahr konnte nicht geändert werden!"_s);
    Session::current().showErrors(errors);
}
