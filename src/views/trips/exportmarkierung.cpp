#include "views/trips/exportmarkierung.h"

#include "business/firm/currentfirm.h"
#include "business/trips/buchungsexport.h"
#include "business/trips/neubuchung.h"
#include "content/listcells.h"
#include "core/progress.h"
#include "persistence/idcache.h"

namespace {

struct Uebergangen {
    bool drafts = false, withoutBookings = false;
};

bool markSome(const iQueryContext &context, const QList<RowId> &ids, bool exported, Uebergangen &skipped,
              ErrorList &errors)
{
    const std::vector<cReise> trips = recordsOf<cReise>(context, errors, ids);
    QList<RowId> numbers, marked, lines;
    for (const cReise &trip : trips)
        numbers << trip.reise_id;
    QHash<RowId, std::vector<cBuchungsliste>> stored;
    if (!errors.isEmpty() ||
        !cBuchungsliste::table().loadMany(context.GetDB(), {context.GetFirmaID()}, numbers, stored, errors))
        return false;
    for (const cReise &trip : trips) {
        const std::vector<cBuchungsliste> bookings = stored.value(trip.reise_id);
        const bool isThere = !trip.isNew() && !bookings.empty(); // not deleted meanwhile
        skipped.drafts |= trip.entwurf;
        skipped.withoutBookings |= !isThere;
        if (trip.entwurf || !isThere)
            continue;
        marked << trip.GetRowID();
        for (const cBuchungsliste &line : bookings)
            lines << line.rowID;
    }
    return cBuchungsliste::SetStatusExportiert(context, lines, exported, errors) &&
           cReise::SetStatusExportiert(context, marked, exported, errors);
}

// Answers which payouts change. Nothing is kept unless they are those that the user knows.
std::optional<AndereAuszahlungen> mark(const iQueryContext &context, const QList<RowId> &trips, bool exported,
                                       const AndereAuszahlungen &known, ErrorList &errors)
{
    constexpr qsizetype atOnce = 256;
    Uebergangen skipped;
    const Job job{.title = u"Reisen markieren..."_s,
                  .maximum = exported ? trips.size() : 2 * trips.size(),
                  .canStop = false,
                  .showFrom = 1000};
    const auto changed = runWithProgress(job, [&](Progress &progress) -> std::optional<AndereAuszahlungen> {
        Transaction transaction(context.GetDB(), errors);
        if (!transaction.isOpen())
            return {};
        const auto payouts = exported ? AndereAuszahlungen() : bookAgain(context, trips, progress, errors);
        if (!payouts || *payouts != known)
            return payouts;
        for (qsizetype i = 0; i < trips.size(); i += atOnce) {
            if (!markSome(context, trips.mid(i, atOnce), exported, skipped, errors))
                return {};
            progress.step(atOnce);
        }
        return transaction.commit() ? payouts : std::nullopt;
    });
    if (skipped.drafts)
        fail(errors, u"Eine oder mehrere Reisen sind als Entwurf gekennzeichnet!"_s);
    if (skipped.withoutBookings)
        fail(errors, u"Bei einer oder mehreren Reisen sind keine Buchungen vorhanden!"_s);
    if (!changed || !errors.isEmpty())
        fail(errors, u"Ein oder mehrere Datensätze konnten nicht geändert werden!"_s);
    return changed;
}

// So many that the question shows them without scrolling. Of more, the sum of all stands first.
QString textOf(const AndereAuszahlungen &payouts, const QString &currency)
{
    if (payouts.empty())
        return {};
    constexpr qsizetype most = 6;
    const auto line = [&](const QString &which, const AndereAuszahlung &payout) {
        return u"%1: %2 statt %3 %4"_s.arg(which, betragCell(payout.neu).text, betragCell(payout.bisher).text,
                                           currency);
    };
    QStringList lines;
    AndereAuszahlung sum;
    for (const AndereAuszahlung &payout : payouts) {
        lines << line(referenzOf(payout.reiseNr), payout);
        sum.bisher += payout.bisher;
        sum.neu += payout.neu;
    }
    if (lines.size() > most)
        lines = QStringList{line(u"%1 Reisen zusammen"_s.arg(lines.size()), sum)} + lines.first(most)
                << u"…"_s;
    return u"\n\nNach den heutigen Belegen und Pauschalen ändert sich die Auszahlung:\n"_s +
           lines.join(u'\n');
}

} // namespace

// Somebody may change a rate or a trip while the question stands there: then it comes again.
bool markTripsAsExported(const iQueryContext &context, const QList<RowId> &trips, bool exported,
                         const Question &question)
{
    ErrorList errors;
    std::optional<AndereAuszahlungen> known, changed = AndereAuszahlungen();
    if (!exported) {
        const Job job{.title = u"Auszahlungen berechnen..."_s,
                      .maximum = trips.size(),
                      .canStop = false,
                      .showFrom = 1000};
        changed = runWithProgress(
            job, [&](Progress &progress) { return payoutsAgain(context, trips, progress, errors); });
    }
    while (changed && changed != known) {
        known = changed;
        Question informed = question;
        informed.explanation += textOf(*known, iCurrentFirm(context).GetWaehrung());
        if (Session::current().ask(informed) != Answer::Ok)
            return false;
        changed = mark(context, trips, exported, *known, errors);
    }
    Session::current().showErrors(errors);
    return changed.has_value();
}
