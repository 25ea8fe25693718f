// The page of the trips in a firm with 20,000 of them, 200,000 receipts and 100,000 journeys: its first
// screen is to be there within 100 ms, the totals of 1,000 selected trips within 200 ms. Beside them what the
// database alone needs for the same rows.
#include "firm.h"
#include "storedtrips.h"
#include "views/trips/reiseauswahlsumme.h"
#include "views/trips/reiseverwaltung.h"
#include "windows.h"

namespace {

const iQueryContext &firm()
{
    // Built at the first call and then shared by all benchmarks of this program. When they run in
    // the order registered below, that call falls into the paused part of firstScreen().
    static const iQueryContext context = [] {
        const iQueryContext result = firmWith(100000);
        storeTrips(result, 20000);
        logInAsSystem();
        return result;
    }();
    return context;
}

void firstScreen(benchmark::State &state)
{
    for (auto _ : state) {
        state.PauseTiming();
        // A new window for each round, so that no page is left over from the round before. Only
        // the opening, filling and painting of the page in show() is timed.
        PageWindow<wReiseVerwaltung, Content::Reisen> window(firm());
        state.ResumeTiming();
        window.show({.art = Period::ALLE_JAHRE});
        // Reported beside the time, so that a list that stayed empty is not taken for a quick one.
        state.counters["trips"] = window.page().LBBrowser.ListCount();
    }
}

void firstScreenAsRows(benchmark::State &state)
{
    for (auto _ : state) {
        // Two queries: the ids of all trips in their order, and the full rows of the first 64 ids
        // alone.
        const Rows ids =
            firm().GetDB().select(u"SELECT _rowid FROM REISE WHERE Firma_id = 1 ORDER BY DatumVon"_s);
        const Rows trips = firm().GetDB().select(u"SELECT * FROM REISE WHERE _rowid <= 64"_s);
        benchmark::DoNotOptimize(ids.isEmpty() || trips.isEmpty());
    }
}

void totals(benchmark::State &state)
{
    QList<RowId> trips;
    // Every seventh trip, so the selection is spread over the table: 1,000 trips end at id 7000,
    // well within the 20,000 stored.
    for (int i = 1; i <= state.range(0); ++i)
        trips << i * 7;
    for (auto _ : state) {
        ErrorList errors;
        const auto sum = newReiseSumme(firm());
        // 1,000 trips make eight calls, seven with 128 ids and a last one with 104, since mid()
        // stops at the end of the list.
        for (int from = 0; from < trips.size(); from += 128) // as the page does
            sum->add(trips.mid(from, 128), errors);
        benchmark::DoNotOptimize(sum->totals());
    }
}

void totalsAsRows(benchmark::State &state)
{
    // The same selection as in totals(): multiples of 7 up to 7 times the argument, which is 7000
    // for 1,000 trips.
    for (auto _ : state)
        benchmark::DoNotOptimize(firm()
                                     .GetDB()
                                     .select(u"SELECT BuchungID, SUM(SummeSW) FROM BUCHUNGSLISTE WHERE "
                                             u"Firma_id = 1 AND Reise_id % 7 = 0 "
                                             "AND Reise_id <= ? GROUP BY BuchungID"_s,
                                             {int(state.range(0)) * 7})
                                     .isEmpty());
}

} // namespace

// The number of rounds is fixed because the library otherwise repeats until enough time was
// measured, and the paused building of windows doesn't count towards that.
BENCHMARK(firstScreen)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(firstScreenAsRows)->Unit(benchmark::kMillisecond);
BENCHMARK(totals)->Arg(1000)->Unit(benchmark::kMillisecond);
BENCHMARK(totalsAsRows)->Arg(1000)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
