// The logbook of a firm with 200,000 journeys of 20 vehicles: its page is to open, to search and to take over
// a saved journey within 100 ms each, and the picker of journeys to open and to search. The totals of a
// selection are added up while the user goes on.
#include "content/editors.h"
#include "firm.h"
#include "views/journeys/fahrtenverwaltung.h"
#include "views/pickers/assistfahrten.h"
#include "windows.h"

namespace {

const iQueryContext &firm()
{
    static const iQueryContext context = [] {
        const iQueryContext result = firmWith(200000);
        result.GetDB().execute(u"INSERT INTO FAHRZEUG (Firma_id, Fahrzeug_id, Kennzeichen, Historisch) "
                               "SELECT DISTINCT 1, Fahrzeug_id, 'ZH ' || Fahrzeug_id, 0 FROM FAHRT"_s);
        logInAsSystem();
        return result;
    }();
    return context;
}

struct Logbook : PageWindow<wFahrtenVerwaltung, Content::Fahrten> {
    Logbook() : PageWindow(firm()) { show({.art = Period::ALLE_JAHRE}); }
};

void open(benchmark::State &state)
{
    Logbook().page().SaveFilter(); // all years
    for (auto _ : state) {
        state.PauseTiming();
        PageWindow<wFahrtenVerwaltung, Content::Fahrten> logbook(firm());
        state.ResumeTiming();
        state.counters["journeys"] = logbook.page().LBBrowser.ListCount();
        logbook.paint();
    }
}

// As many as ten years have in one.
void year(benchmark::State &state)
{
    Logbook logbook;
    for (auto _ : state)
        logbook.show(Period::of({QDate(2004, 3, 1), QDate(2004, 3, 30)}));
    state.counters["journeys"] = logbook.page().LBBrowser.ListCount();
}

void allYears(benchmark::State &state)
{
    Logbook logbook;
    for (auto _ : state)
        logbook.show({.art = Period::ALLE_JAHRE});
}

void search(benchmark::State &state)
{
    Logbook logbook;
    int number = 0;
    for (auto _ : state) {
        logbook.page().CmdAction(cmd_searchText, u"kunden %1"_s.arg(++number % 50));
        logbook.paint();
    }
}

void sortByDriver(benchmark::State &state)
{
    Logbook logbook;
    logbook.page().filter.SetValue4Tag(u"chronologisch"_s, false);
    logbook.page().CmdAction(cmd_update);
    bListbox &list = logbook.page().LBBrowser;
    int driver = 0;
    while (list.columnSet()[driver].order != u"PersName"_s)
        ++driver;
    for (auto _ : state) {
        list.sortBy(driver, -list.sortedDirection());
        logbook.paint();
    }
}

// From the journey that was saved to the page that shows it.
void takeSaved(benchmark::State &state)
{
    Logbook logbook;
    bListbox &list = logbook.page().LBBrowser;
    list.setListIndex(5);
    for (auto _ : state) {
        changed(1, Content::Fahrten, list.GetRowID());
        logbook.paint();
    }
}

// For a receipt of the second half of these journeys, or of their last tenth.
void pick(benchmark::State &state)
{
    const iQueryContext &context = firm();
    const QDate day = QDate(2004, 1, 1).addDays(state.range(0));
    const bool searches = state.range(1);
    cWindowModal::whenShown = [&](cWindowModal &shown) {
        auto &picker = dynamic_cast<wAssistFahrten &>(shown);
        if (searches) {
            state.ResumeTiming();
            picker.SFSuche.setText(u"kunden 12"_s);
            picker.SFSuche.search();
        }
        benchmark::DoNotOptimize(picker.grab());
        state.PauseTiming();
        state.counters["journeys"] = picker.LBBrowser.ListCount();
        picker.close();
    };
    for (auto _ : state) {
        if (searches)
            state.PauseTiming();
        wAssistFahrten({context, nullptr, {}, {}, {{u"DatumBis"_s, day}}}).choose();
        state.ResumeTiming();
    }
}

} // namespace

BENCHMARK(open)->Unit(benchmark::kMillisecond);
BENCHMARK(year)->Unit(benchmark::kMillisecond);
BENCHMARK(allYears)->Unit(benchmark::kMillisecond);
BENCHMARK(search)->Unit(benchmark::kMillisecond);
BENCHMARK(sortByDriver)->Unit(benchmark::kMillisecond);
BENCHMARK(takeSaved)->Unit(benchmark::kMillisecond);
BENCHMARK(pick)
    ->ArgNames({"day", "searches"})
    ->ArgsProduct({{150, 270}, {0, 1}})
    ->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
