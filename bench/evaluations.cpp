// The cost centres of a firm with 200,000 receipts.
#include "business/masterdata/kostenstelle.h"
#include "firm.h"

#include <benchmark/benchmark.h>

namespace {

const iQueryContext &filledFirm()
{
    static const iQueryContext context = [] {
        ErrorList errors;
        const iQueryContext result = swissFirm();
        Transaction transaction(result.GetDB(), errors);
        insertRows(result, u"KOSTENSTELLE"_s, u"Name"_s, u"'Stelle ' || i"_s, 50);
        insertRows(result, u"KONTO"_s, u"Typ, Gruppe, Bezeichnung"_s, u"0, i % 4, 'Spesen ' || i"_s, 60);
        insertRows(result, u"FAHRT"_s, u"Art, DatumVon, Kostenstelle"_s,
                   u"2, '2024-01-01 08:00:00', 'Stelle ' || (i % 50 + 1)"_s, 20000);
        insertRows(result, u"BELEG"_s,
                   u"Source, Source_id, Reise_id, Datum, BelegNr, Text, Steuersatz, SummeSW, "
                   "Kostenstelle, Notizen"_s,
                   u"11, i % 20000 + 1, 0, date('2015-01-01', (i * 7919 % 3600) || ' days'), i, "
                   "'Spesen ' || (i % 60 + 1), 'N77', i % 10000, 'Stelle ' || (i * 31 % 50 + 1), "
                   "'Was dazu zu sagen war'"_s,
                   200000);
        insertRows(result, u"REISE"_s, u"Reise_id, ReiseNr, Status"_s, u"i, i, i % 2"_s, 20000);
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
    for (int i = 1; i <= count; ++i)
        filter.auswahl << u"Stelle %1"_s.arg(i);
    return filter;
}

template <auto evaluate>
void evaluation(benchmark::State &state)
{
    const iQueryContext &context = filledFirm();
    const Auswertungsfilter filter = costCentres(int(state.range(0)));
    ErrorList errors;
    for (auto _ : state)
        benchmark::DoNotOptimize(evaluate(context, errors, filter));
}

void balance(benchmark::State &state)
{
    const iQueryContext &context = filledFirm();
    ErrorList errors;
    for (auto _ : state)
        benchmark::DoNotOptimize(cKostenstelle::SaldoGetValueKoSt(context, errors, u"Stelle 7"_s));
}

} // namespace

BENCHMARK(evaluation<cKostenstelle::GetAuswertungBeleg>)->Arg(1)->Arg(50)->Unit(benchmark::kMillisecond);
BENCHMARK(evaluation<cKostenstelle::GetAuswertungFahrt>)->Arg(1)->Arg(50)->Unit(benchmark::kMillisecond);
BENCHMARK(evaluation<cKostenstelle::GetAuswertungReise>)->Arg(1)->Arg(50)->Unit(benchmark::kMillisecond);
BENCHMARK(balance)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
