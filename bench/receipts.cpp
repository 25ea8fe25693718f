// The receipts of 10,000 trips are to load in less than a second, those of one trip among them at once.
#include "business/receipts/beleg.h"
#include "firm.h"

#include <benchmark/benchmark.h>

namespace {

// Times loading the receipts of trips and drawing the next receipt number among 100,000 receipts.
// firmWithReceipts() saves them once for the whole program, ten for each trip. Neither benchmark
// saves anything, so both find the same data in every round.
constexpr int tripCount = 10000;

const iQueryContext &firmWithReceipts()
{
    static const iQueryContext context = [] {
        ErrorList errors;
        const iQueryContext result = swissFirm();
        // One transaction for all 100,000, as a commit for each would make the setup very slow.
        Transaction transaction(result.GetDB(), errors);
        for (int i = 0; i < 10 * tripCount; ++i) {
            cBeleg receipt(result);
            receipt.firma_id = 1;
            // A receipt belongs to a trip directly or through a journey, which then names the trip
            // in reise_id. i = 20 is a journey's receipt for trip 21, i = 21 one of trip 22
            // itself. As 10 divides the number of trips, trips 1, 11, 21 and so on have only
            // receipts of journeys.
            receipt.source = i % 10 == 0 ? cBeleg::FAHRT : cBeleg::REISE;
            receipt.source_id = i % tripCount + 1;
            receipt.reise_id = i % 10 == 0 ? i % tripCount + 1 : 0;
            receipt.datum = QDate(2024, 1, 1).addDays(i % 1000);
            receipt.belegNr = u"RE"_s + QString::number(i);
            receipt.belegtext = u"Taxi"_s;
            receipt.zahlungsart = u"Firmenkarte"_s;
            receipt.betrag = receipt.summeFW = receipt.summeSW = i;
            receipt.Save(errors, false);
        }
        transaction.commit();
        return result;
    }();
    return context;
}

void loadReceiptsOfTrips(benchmark::State &state)
{
    const iQueryContext &context = firmWithReceipts();
    ErrorList errors;
    QList<RowId> trips;
    // The trips are numbered from 1, as source_id is above.
    for (int i = 1; i <= state.range(0); ++i)
        trips << i;
    for (auto _ : state)
        benchmark::DoNotOptimize(cBeleg::LoadBelege(context, cBeleg::REISE, trips, errors)->size());
}

void drawNumber(benchmark::State &state)
{
    cBeleg receipt(firmWithReceipts());
    ErrorList errors;
    for (auto _ : state) {
        // Set back each round, since the number drawn is put into the same field. The receipt is
        // not saved, so each round searches the same numbers.
        receipt.belegNr = u"RE"_s;
        benchmark::DoNotOptimize(receipt.SetNextBelegNr(errors));
    }
}

} // namespace

BENCHMARK(loadReceiptsOfTrips)->Arg(1)->Arg(tripCount)->Unit(benchmark::kMillisecond);
BENCHMARK(drawNumber)->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
