// Text exports: 100,000 journeys, and the 160,000 bookings of 20,000 trips, which are marked afterwards. Each
// shows its progress, and should be done within ten seconds.
#include "business/exchange/textexport.h"
#include "business/exchange/zuordnung.h"
#include "core/progress.h"
#include "firm.h"
#include "storedtrips.h"

#include <QTemporaryDir>
#include <benchmark/benchmark.h>

namespace {

void exportAll(benchmark::State &state, const iQueryContext &context, const QString &bereich)
{
    const QTemporaryDir folder;
    cExport definition(context);
    definition.bereich = bereich;
    definition.plattform = mString::Utf8;
    setExportedFields(definition, exportFields(bereich));
    for (auto _ : state) {
        ErrorList errors;
        Progress progress;
        cTextExport run(context, definition, {{u"statusExport"_s, 0}});
        if (!run.write(folder.filePath(u"export.txt"_s), progress, errors) ||
            !run.SetMarkDataBuchungen(errors))
            state.SkipWithError(cErrorLog::LogToString(errors).toStdString().c_str());
    }
}

void exportJourneys(benchmark::State &state)
{
    exportAll(state, firmWith(100000), u"Fahrten"_s);
}

void exportBookings(benchmark::State &state)
{
    const iQueryContext context = swissFirm();
    storeTrips(context, 20000);
    context.GetDB().execute(u"UPDATE BUCHUNGSLISTE SET SummeFW = SummeSW"_s);
    exportAll(state, context, u"Buchungen"_s);
}

} // namespace

BENCHMARK(exportJourneys)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(exportBookings)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
