#include "views/trips/reisedruck.h"

#include "core/numbers.h"
#include "core/progress.h"
#include "core/session.h"
#include "forms/printdialog.h"
#include "persistence/idcache.h"
#include "persistence/lookup.h"

const std::vector<Reisedruck> reisedrucke{
    {.caption = u"Reiseliste"_s,
     .titel = u"Reiseliste"_s,
     .formulare = cFormularNT::Reiseliste,
     .documents = GetReiseliste,
     .onlyWhole = true},
    {.caption = u"Reiseabrechnung"_s,
     .titel = u"Reiseabrechnung"_s,
     .formulare = cFormularNT::Reiseabrechnung,
     .documents = GetReiseabrechnung,
     .needsRates = true},
    {.caption = u"Reisebelege"_s,
     .titel = u"Reisebelege"_s,
     .formulare = cFormularNT::Reisebelege,
     .documents = GetReisebelege},
    {.caption = u"Reisebuchungen"_s,
     .titel = u"Reisebuchungen"_s,
     .formulare = cFormularNT::Reisebuchungen,
     .documents = GetReisebuchungen},
    {.caption = u"Reisebericht"_s,
     .titel = u"Reisekostenbericht"_s,
     .formulare = cFormularNT::Reisebericht,
     .documents = GetReiseberichte,
     .ofSelected = true,
     .needsRates = true},
};

// A draft has no bookings.
double GedruckteReise::gebucht() const
{
    const double payout = abrechnung.auszahlung;
    const double booked = reise.buchungsliste.empty() ? payout : reise.buchungsliste.back().summeSW;
    return roundHalfUp(booked) == roundHalfUp(payout) ? payout : booked;
}

// One trip that can't be read doesn't keep the others from being printed.
static void loadChildren(std::vector<cReise> &trips, ErrorList &errors)
{
    ErrorList ofAll;
    if (cReise::LoadAbrechnungen(trips, ofAll))
        return;
    std::erase_if(trips, [&](cReise &trip) {
        const bool isLoaded = cReise::LoadAbrechnungen({&trip, 1}, errors);
        if (!isLoaded)
            fail(errors, u"Die Reise konnte nicht geladen werden!"_s);
        return !isLoaded;
    });
}

// False when the user ended it.
static bool load(Druckauftrag &job, const QList<RowId> &ids, ErrorList &errors)
{
    constexpr int atOnce = 500;
    const Job shown{.title = u"Reisen berechnen..."_s, .maximum = ids.size(), .showFrom = 2 * atOnce};
    return runWithProgress(shown, [&](Progress &progress) {
        for (qsizetype first = 0; first < ids.size() && !progress.cancelled(); first += atOnce) {
            const QList<RowId> some = ids.mid(first, atOnce);
            auto found = CreateIDCache(list<cReise>(job.context, errors, withIds(some)));
            std::vector<cReise> trips;
            for (const RowId id : some) {
                if (const auto trip = found.find(id); trip != found.end())
                    trips.push_back(std::move(trip->second));
            }
            loadChildren(trips, errors);
            for (cReise &trip : trips) {
                Reisekostenabrechnung result = GetReisekostenabrechnung(trip, *job.rates);
                job.reisen.push_back({std::move(trip), std::move(result)});
            }
            progress.step(some.size());
        }
        return !progress.cancelled();
    });
}

void printTrips(const Reisedruck &print, const iQueryContext &context, const QList<RowId> &trips,
                const QString &filter)
{
    ErrorList errors;
    Druckauftrag job{context, ofFirm<Reisesaetze>(context, errors), filter};
    if (job.rates && !load(job, trips, errors))
        return;
    if (print.onlyWhole && !errors.isEmpty())
        fail(errors, u"Die Reiseabrechnungen konnten nicht geladen werden!"_s);
    const bool isPrinted = !job.reisen.empty() && (errors.isEmpty() || !print.onlyWhole);
    if (isPrinted && print.needsRates) {
        Dictionary missing;
        for (const GedruckteReise &trip : job.reisen)
            for (const auto &[code, message] : GetVermissteSaetze(trip.reise, trip.abrechnung))
                missing.set(code, message);
        reportFehlendeSaetze(missing, errors);
    }
    Session::current().showErrors(errors);
    if (!isPrinted)
        return;
    std::vector<cFormData> documents = print.documents(job);
    job.reisen = {}; // those of years take much memory, and the dialog may be open for long
    mPrint::ShowPrintDialog_ArrayData(context, print.titel + u" drucken"_s, documents, print.formulare);
}
