// What trips cost: computing one of 14 days with 50 receipts is to take less than a millisecond, and the
// totals of 10,000 trips less than a second. Who changes a flat rate waits until all of them are booked anew.
#include "business/firm/currentfirm.h"
#include "business/masterdata/konto.h"
#include "business/masterdata/pauschale.h"
#include "business/trips/abrechnung.h"
#include "business/trips/neubuchung.h"
#include "business/trips/reisesaetze.h"
#include "firm.h"
#include "storedtrips.h"

#include <benchmark/benchmark.h>

namespace {

const iQueryContext &travellingFirm()
{
    // Made once and used by all benchmarks below, so what one of them stores is there for the
    // next.
    static const iQueryContext context = [] {
        ErrorList errors;
        const iQueryContext result = swissFirm();
        // One transaction for all rates and accounts, which spares a commit for each of them.
        Transaction transaction(result.GetDB(), errors);
        const int kinds[][2] = {{cPauschale::Inland, 1},    {cPauschale::Inland, 2},
                                {cPauschale::Kuerzung, 1},  {cPauschale::Kuerzung, 2},
                                {cPauschale::Kilometer, 1}, {cPauschale::Verkehr, 6}};
        for (const auto &[art, typ] : kinds) {
            cPauschale rate(result);
            rate.firma_id = 1;
            rate.inland_id = Country::Switzerland;
            rate.pauschaleArt = art;
            rate.pauschaleTyp = typ;
            // Made of the numbers of kind and type. bookAnew() loads its rate by such a name,
            // "3/2", so the two have to stay in step.
            rate.name = u"%1/%2"_s.arg(art).arg(typ);
            rate.pauschaleSatz.add({2020, 1, 1}, 3000);
            rate.Save(errors);
        }
        for (int i = 0; i < 100; ++i) {
            cKonto account(result);
            account.firma_id = 1;
            account.art = cKonto::Arbeitnehmer;
            // The wording is that of the receipts in tripOf(): receipt 7 has the text of account
            // 7. There are 100 accounts, so the 50 receipts of the largest trip below all stay
            // within them.
            account.bezeichnung = u"Spesen %1 Arbeitnehmer/in"_s.arg(i);
            account.Save(errors, false);
        }
        transaction.commit();
        return result;
    }();
    return context;
}

cReise tripOf(int days, int receipts)
{
    const QDate first(2024, 5, 1);
    cReise trip(travellingFirm());
    trip.firma_id = 1;
    trip.art = cReise::Inland;
    trip.modusUEKosten = cReise::Kombiniert;
    trip.datumvon = mDateTime::moment(first);
    // The last day counts as well: 14 days from 1 May end on 14 May.
    trip.datumbis = mDateTime::moment(first.addDays(days - 1));
    for (int i = 0; i < days; ++i) {
        cTagespauschale day;
        day.datum = first.addDays(i);
        day.vLand = day.ueLand = u"Schweiz"_s;
        day.verpflegung = u"FM"_s;
        trip.tagespauschalen.push_back(day);
    }
    for (int i = 0; i < receipts; ++i) {
        // Each receipt is an object of its own, held by a shared pointer in the trip.
        auto receipt = std::make_shared<cBeleg>(travellingFirm());
        receipt->belegtext =
            i % 10 == 0 ? u"ÖV-Verkehr Arbeitnehmer/in"_s : u"Spesen %1 Arbeitnehmer/in"_s.arg(i);
        receipt->belegArt = 6;
        receipt->belegNr = QString::number(i);
        // Goes round the days of the trip, so no receipt lies outside it: with 14 days receipt 15
        // falls on 2 May. There must be at least one day if there are receipts.
        receipt->datum = first.addDays(i % days);
        receipt->summeSW = 1000 + i;
        receipt->steuersatz = u"-"_s;
        receipt->zahlungsart = u"Bar"_s;
        trip.belege.push_back(receipt);
    }
    return trip;
}

void computeTrips(benchmark::State &state)
{
    ErrorList errors;
    // One trip is made and copied as often as the first argument says, before the timing begins.
    const std::vector<cReise> trips(state.range(0), tripOf(int(state.range(1)), int(state.range(2))));
    for (auto _ : state) {
        // The rates are fetched in each round and count towards the time, but once for all trips
        // and not once per trip.
        const auto rates = ofFirm<Reisesaetze>(travellingFirm(), errors);
        // The sum has no meaning of its own. It gives every computed trip a use, so that none can
        // be optimised away.
        double payout = 0;
        for (const cReise &trip : trips)
            payout += GetReisekostenabrechnung(trip, *rates).auszahlung;
        benchmark::DoNotOptimize(payout);
    }
}

void haveStored(benchmark::State &state)
{
    // loadTrips() and bookAnew() share the firm and run with the same number of trips. The one
    // with the highest number, 10000 for 10,000 trips, tells whether they were stored already, so
    // that they aren't stored twice.
    if (!exists<cReise>(travellingFirm(), u"Reise_id"_s, int(state.range(0))))
        storeTrips(travellingFirm(), int(state.range(0)));
}

void loadTrips(benchmark::State &state)
{
    ErrorList errors;
    haveStored(state);
    for (auto _ : state) {
        std::vector<cReise> trips = cReise::GetList(travellingFirm(), errors);
        // With "whole" at 0 the trips come as GetList() returns them; with 1 LoadAbrechnungen()
        // completes them, and its cost is the difference.
        if (state.range(1))
            cReise::LoadAbrechnungen(trips, errors);
        benchmark::DoNotOptimize(trips);
    }
}

void bookAnew(benchmark::State &state)
{
    ErrorList errors;
    haveStored(state);
    // Kept outside the loop so that the rate goes on rising: with "by" at 1 it is 3001, then 3002.
    // With 0 it is saved as 3000 each time, which shows what saving without a change costs.
    double amount = 3000;
    for (auto _ : state) {
        // The change itself is handed over as a function. If it can't load or save the rate it
        // returns false, and the program ends with the errors instead of timing a booking that
        // didn't happen.
        const bool done = changeFlatRates(travellingFirm(), errors, [&] {
            cPauschale meals(travellingFirm());
            if (!meals.Load(u"3/2"_s, errors))
                return false;
            meals.pauschaleSatz.add({2020, 1, 1}, amount += double(state.range(1)));
            return meals.Save(errors);
        });
        if (!done)
            qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
    }
}

} // namespace

BENCHMARK(loadTrips)
    ->ArgNames({"trips", "whole"})
    ->Args({10000, 0})
    ->Args({10000, 1})
    ->Unit(benchmark::kMillisecond);
BENCHMARK(bookAnew)
    ->ArgNames({"trips", "by"})
    ->Args({10000, 0})
    ->Args({10000, 1})
    ->Unit(benchmark::kMillisecond);
// The first line is the single long trip, the second the many short ones, whose time is for all
// 10,000 together.
BENCHMARK(computeTrips)
    ->ArgNames({"trips", "days", "receipts"})
    ->Args({1, 14, 50})
    ->Args({10000, 3, 5})
    ->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
