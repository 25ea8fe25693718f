// The logbook of a firm with 200,000 journeys of 20 vehicles: its page is to show a year within 100 ms, and
// the search is to follow typing. The totals of a selection are added up while the user goes on.
#include "business/users/currentuser.h"
#include "firm.h"
#include "mainwindow/contentwindow.h"
#include "ui/style.h"
#include "views/journeys/fahrtenverwaltung.h"

#include <QApplication>
#include <benchmark/benchmark.h>

namespace {

const iQueryContext &firm()
{
    static const iQueryContext context = [] {
        const iQueryContext result = firmWith(200000);
        result.GetDB().execute(u"INSERT INTO FAHRZEUG (Firma_id, Fahrzeug_id, Kennzeichen, Historisch) "
                               "SELECT DISTINCT 1, Fahrzeug_id, 'ZH ' || Fahrzeug_id, 0 FROM FAHRT"_s);
        logInAsSystem();
        setKinds(
            {{.content = Content::Fahrten, .name = u"Fahrten"_s, .page = createPage<wFahrtenVerwaltung>}});
        return result;
    }();
    return context;
}

struct Logbook {
    wContentWindow window{firm()};

    Logbook()
    {
        window.resize(1280, 800);
        window.show();
        window.AddContent(Content::Fahrten);
    }
    wFahrtenVerwaltung &page() { return dynamic_cast<wFahrtenVerwaltung &>(*window.contentAktuell()); }
    void show(benchmark::State &state, const Period &period)
    {
        page().filter.SetPeriod(period);
        page().CmdAction(cmd_update);
        benchmark::DoNotOptimize(window.grab());
        state.counters["journeys"] = page().LBBrowser.ListCount();
    }
};

// As many as ten years have in one.
void year(benchmark::State &state)
{
    Logbook logbook;
    for (auto _ : state)
        logbook.show(state, Period::of({QDate(2004, 3, 1), QDate(2004, 3, 30)}));
}

void allYears(benchmark::State &state)
{
    Logbook logbook;
    for (auto _ : state)
        logbook.show(state, {.art = Period::ALLE_JAHRE});
}

void search(benchmark::State &state)
{
    Logbook logbook;
    logbook.show(state, {.art = Period::ALLE_JAHRE});
    for (auto _ : state) {
        for (const QString &text : {u"Kunden 12"_s, u"Kunden 123"_s}) {
            logbook.page().CmdAction(cmd_searchText, text);
            benchmark::DoNotOptimize(logbook.window.grab());
        }
    }
}

} // namespace

BENCHMARK(year)->Unit(benchmark::kMillisecond);
BENCHMARK(allYears)->Unit(benchmark::kMillisecond);
BENCHMARK(search)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    useStyle(application, false);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
