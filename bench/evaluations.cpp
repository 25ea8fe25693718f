// The evaluations of a firm with 200,000 receipts, whose payment types are called as its cost centres.
#include "business/journeys/kfzkosten.h"
#include "business/masterdata/konto.h"
#include "business/masterdata/kostenstelle.h"
#include "business/masterdata/zahlungsartkosten.h"
#include "firm.h"

#include <benchmark/benchmark.h>

namespace {

// Times the evaluations by cost centre, by payment type and of vehicle costs, and the balance of
// one cost centre. All read one firm in memory, filled at the first call. The evaluations share
// one template: it takes the function to measure as its parameter, and from the arguments the
// number of names to filter by and the level to open. The names "Stelle 1" to "Stelle 50" tie
// filter and data together.
const iQueryContext &filledFirm()
{
    static const iQueryContext context = [] {
        ErrorList errors;
        const iQueryContext result = swissFirm();
        Transaction transaction(result.GetDB(), errors);
        insertRows(result, u"KOSTENSTELLE"_s, u"Name"_s, u"'Stelle ' || i"_s, 50);
        insertRows(result, u"KONTO"_s, u"Typ, Gruppe, Bezeichnung"_s, u"0, 3, 'Spesen ' || i"_s, 60);
        // Named as the cost centres are, so one filter fits both kinds of evaluation.
        insertRows(result, u"KONTO"_s, u"Typ, Status, Gruppe, Bezeichnung"_s, u"1, 1, 4, 'Stelle ' || i"_s,
                   50);
        insertRows(result, u"FAHRZEUG"_s, u"Fahrzeug_id, Kennzeichen"_s, u"i, 'ZH ' || i"_s, 20);
        insertRows(result, u"FAHRT"_s, u"Status, Fahrzeug_id, Art, DatumVon, Kostenstelle"_s,
                   u"0, i % 20 + 1, 2, '2024-01-01 08:00:00', 'Stelle ' || (i % 50 + 1)"_s, 20000);
        // Multiplying by 7919 and 31 scatters neighbouring receipts: the first is dated 719 days
        // after the start and belongs to "Stelle 32", the second 1,438 days and "Stelle 13". Each
        // cost centre still gets 4,000 receipts.
        insertRows(result, u"BELEG"_s,
                   u"Source, Source_id, Reise_id, Datum, BelegNr, Text, Steuersatz, SummeSW, "
                   "Kostenstelle, Zahlungsart, Notizen"_s,
                   u"11, i % 20000 + 1, 0, date('2015-01-01', (i * 7919 % 3600) || ' days'), i, "
                   "'Spesen ' || (i % 60 + 1), 'N77', i % 10000, 'Stelle ' || (i * 31 % 50 + 1), "
                   "'Stelle ' || (i * 31 % 50 + 1), "
                   "'Was dazu zu sagen war'"_s,
                   200000);
        insertRows(result, u"REISE"_s, u"Reise_id, ReiseNr, Status"_s, u"i, i, i % 2"_s, 20000);
        // Ten bookings for each trip. They share a cost centre, because 20,000 is a multiple of
        // 50, but are spread over three accounts: those of trip 1 are 21, 41 and 1.
        insertRows(result, u"BUCHUNGSLISTE"_s, u"Reise_id, Konto_id, Datum, Text, SummeSW, Kostenstelle1"_s,
                   u"i % 20000 + 1, i % 60 + 1, '2024-01-01', 'Spesen', i, 'Stelle ' || (i % 50 + 1)"_s,
                   200000);
        transaction.commit();
        return result;
    }();
    return context;
}

Auswertungsfilter costCentres(int count)
{
    Auswertungsfilter filter;
    // From 1, as the names in the data are; a count above 50 would add names that no row has.
    for (int i = 1; i <= count; ++i)
        filter.auswahl << u"Stelle %1"_s.arg(i);
    return filter;
}

// With so many cost centres, opened to so many levels.
template <auto evaluate>
void evaluation(benchmark::State &state)
{
    const iQueryContext &context = filledFirm();
    const Auswertungsfilter filter = costCentres(int(state.range(0)));
    ErrorList errors;
    for (auto _ : state) {
        const auto tree = evaluate(context, errors, filter);
        // The level is opened before the entries are read, and both count as part of the
        // evaluation.
        tree->ExpandEbene(int(state.range(1)));
        tree->readEntries(errors);
    }
}

void balance(benchmark::State &state)
{
    const iQueryContext &context = filledFirm();
    ErrorList errors;
    for (auto _ : state)
        benchmark::DoNotOptimize(cKostenstelle::SaldoGetValueKoSt(context, errors, u"Stelle 7"_s));
}

void sizes(benchmark::internal::Benchmark *evaluation)
{
    // The number of cost centres, then the levels: the second pair shows the cost of more centres,
    // the third that of more depth.
    evaluation->Args({1, 1})->Args({50, 1})->Args({50, 3});
}

} // namespace

BENCHMARK(evaluation<cKostenstelle::GetAuswertungBeleg>)->Apply(sizes)->Unit(benchmark::kMillisecond);
BENCHMARK(evaluation<cKostenstelle::GetAuswertungFahrt>)->Apply(sizes)->Unit(benchmark::kMillisecond);
BENCHMARK(evaluation<cKostenstelle::GetAuswertungReise>)->Apply(sizes)->Unit(benchmark::kMillisecond);
BENCHMARK(evaluation<cZahlungsartKosten::GetListAuswertung>)->Apply(sizes)->Unit(benchmark::kMillisecond);
BENCHMARK(evaluation<cKfzKosten::GetListAuswertung>)->Apply(sizes)->Unit(benchmark::kMillisecond);
BENCHMARK(balance)->Unit(benchmark::kMillisecond);

// No window is opened here, so the library's own main() will do.
BENCHMARK_MAIN();
