// Changing and deleting 1,000 trips at once, on a disk that takes 5 ms to keep what was written: a second at
// most. Beside it the same in a single transaction, which the user couldn't stop.
#include "business/trips/reise.h"
#include "content/runoverrows.h"
#include "firm.h"
#include "storedtrips.h"
#include "windows.h"

#include <QTemporaryDir>
#include <QThread>

// Times a change and a deletion of 1,000 trips where every sync to disk costs 5 ms. This
// definition takes the place of the C library's function: it only waits and reports success.
// overTrips() prepares a new database file for each round without timing it, then lets
// runOverRecords() apply the given work to the trips, with or without a transaction around the
// whole.
extern "C" int fdatasync(int)
{
    QThread::msleep(5);
    return 0;
}

namespace {

constexpr int trips = 1000;

void overTrips(benchmark::State &state, bool (*work)(cReise &trip, ErrorList &errors))
{
    const bool atOnce = state.range(0);
    for (auto _ : state) {
        state.PauseTiming();
        const QTemporaryDir folder;
        const iQueryContext context = firmWith(10000, folder.filePath(u"trips.sdb"_s));
        context.GetDB().select(u"PRAGMA journal_mode = WAL"_s);
        storeTrips(context, trips);
        context.GetDB().execute(u"INSERT INTO BENUTZER (_rowid, _version) VALUES (1, 1)"_s);
        std::vector<RowId> ids(trips);
        // Row ids 1 to 1000, which relies on the trips being the first rows of their table.
        std::iota(ids.begin(), ids.end(), 1);
        state.ResumeTiming();

        ErrorList errors;
        // Declared after the context and the folder, so it is destroyed before them. Without
        // "atOnce" it stays empty.
        std::optional<Transaction> together;
        if (atOnce)
            together.emplace(context.GetDB(), errors);
        // After a failure commit() isn't reached, and the common transaction ends uncommitted.
        if (!runOverRecords<cReise>(context, ids, {}, work) || (atOnce && !together->commit()))
            state.SkipWithError("a trip has failed");
    }
}

void changeTrips(benchmark::State &state)
{
    overTrips(state, [](cReise &trip, ErrorList &errors) {
        trip.notizen = u"geändert"_s;
        return trip.Save(errors, false);
    });
}

void deleteTrips(benchmark::State &state)
{
    overTrips(state, [](cReise &trip, ErrorList &errors) { return trip.Delete(errors); });
}

} // namespace

BENCHMARK(changeTrips)->ArgName("atOnce")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK(deleteTrips)->ArgName("atOnce")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(3);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
