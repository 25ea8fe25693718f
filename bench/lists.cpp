// Pages of 100,000 and 200,000 journeys: what the user waits for. Then the list alone, and its sorting beside
// std::sort on the same texts.
#include "business/journeys/fahrt.h"
#include "business/users/currentuser.h"
#include "content/editors.h"
#include "content/listpage.h"
#include "firm.h"
#include "mainwindow/contentwindow.h"
#include "ui/listsort.h"
#include "ui/style.h"

#include <QApplication>
#include <QScrollBar>
#include <benchmark/benchmark.h>

namespace {

struct JourneyRow : ListRow<cFahrt> {
    using ListRow::ListRow;
    QString matchcode;

    const FieldTable &fields() const override
    {
        static const FieldTable table = with({computed<&JourneyRow::matchcode>(
            "Matchcode",
            "SELECT Matchcode FROM FAHRER WHERE Firma_id = FAHRT.Firma_id AND PersNr_id = FAHRT.PersNr_id")});
        return table;
    }
};

class Journeys : public LongListPage<JourneyRow> {
public:
    explicit Journeys(const PageCall &call)
        : LongListPage(call,
                       {.columns = {{u"Fahrer"_s, 140, &JourneyRow::matchcode, u"Matchcode"_s},
                                    {u"Start"_s, 120, [](const cFahrt &f) { return Cell(f.datumvon.date()); },
                                     u"DatumVon"_s},
                                    {u"Grund"_s, u"2*"_s, &cFahrt::grundderfahrt, u"GrundDerFahrt"_s},
                                    {u"Kostenstelle"_s, u"1*"_s, &cFahrt::kostenstelle, u"Kostenstelle"_s}},
                        .searched = {u"PersName"_s, u"GrundDerFahrt"_s, u"FahrstrStartOrt"_s,
                                     u"FahrstrZielOrt"_s, u"Notizen"_s},
                        .order = u"Fahrzeug_id Fahrt_id"_s,
                        .groupedBy = u"Fahrzeug_id"_s})
    {
    }
};

struct Window {
    explicit Window(int journeys) : context(firmWith(journeys))
    {
        logInAsSystem();
        setKinds({{.content = Content::Fahrten, .name = u"Fahrten"_s, .page = createPage<Journeys>}});
        window = std::make_unique<wContentWindow>(context);
        window->resize(1280, 800);
        window->show();
        paint();
    }
    void paint()
    {
        QApplication::processEvents();
        benchmark::DoNotOptimize(window->grab());
    }
    ListPageBase &page()
    {
        window->AddContent(Content::Fahrten);
        return dynamic_cast<ListPageBase &>(*window->contentAktuell());
    }

    iQueryContext context;
    std::unique_ptr<wContentWindow> window;
};

void openPage(benchmark::State &state)
{
    for (auto _ : state) {
        state.PauseTiming();
        Window window(int(state.range(0)));
        state.ResumeTiming();
        window.page();
        window.paint();
    }
}

void search(benchmark::State &state)
{
    Window window(int(state.range(0)));
    ListPageBase &page = window.page();
    int number = 0;
    for (auto _ : state) {
        page.CmdAction(cmd_searchText, u"kunden %1"_s.arg(++number % 50));
        window.paint();
    }
}

void sortByDay(benchmark::State &state)
{
    Window window(int(state.range(0)));
    bListbox &list = window.page().LBBrowser;
    for (auto _ : state) {
        list.sortBy(2, -list.sortedDirection());
        window.paint();
    }
}

// From the record that was saved to the page that shows it.
void takeSaved(benchmark::State &state)
{
    Window window(int(state.range(0)));
    window.page().LBBrowser.setListIndex(5);
    for (auto _ : state) {
        changed(1, Content::Fahrten, window.page().LBBrowser.GetRowID());
        window.paint();
    }
}

struct Person {
    RowId id;
    QString name;
    int number;
    RowId GetRowID() const { return id; }
};

std::vector<Person> people(int count)
{
    const QStringList names{u"Müller"_s, u"Ötiker"_s, u"Zbinden"_s, u"amman"_s, u"de la Cruz"_s};
    std::vector<Person> result;
    for (int i = 0; i < count; ++i) {
        const int number = int(i * 7919LL % 100003);
        result.push_back({i + 1, names[number % 5] + u' ' + QString::number(number), number});
    }
    return result;
}

RecordRows<Person>::Columns columns()
{
    RecordRows<Person>::Columns result{{{u"ID"_s}}, {{.name = u"Name"_s, .width = u"1*"_s}, &Person::name}};
    for (int i = 0; i < 8; ++i)
        result.push_back({{.name = u"Nummer"_s, .width = 80, .alignment = Align::Right},
                          [](const Person &p) { return Cell(QString::number(p.number), p.number); }});
    return result;
}

void scrollPage(benchmark::State &state)
{
    RecordRows<Person> rows(columns());
    rows.assign(people(int(state.range(0))));
    bListbox list(rows);
    list.resize(1000, 700);
    QPixmap screen(list.size());
    int row = 0;
    for (auto _ : state) {
        list.verticalScrollBar()->setValue(row = (row + 30) % rows.size());
        list.render(&screen);
    }
}

void sortTexts(benchmark::State &state)
{
    QStringList texts;
    for (const Person &person : people(100000))
        texts << person.name;
    for (auto _ : state) {
        QStringList sorted = texts;
        std::sort(sorted.begin(), sorted.end());
        benchmark::DoNotOptimize(sorted.size());
    }
}

void sortList(benchmark::State &state)
{
    RecordRows<Person> rows(columns());
    rows.assign(people(100000));
    for (auto _ : state)
        benchmark::DoNotOptimize(sortedOrder(rows, int(state.range(0)), 1).size());
}

} // namespace

BENCHMARK(openPage)->Arg(100000)->Arg(200000)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK(search)->Arg(100000)->Arg(200000)->Unit(benchmark::kMillisecond);
BENCHMARK(sortByDay)->Arg(100000)->Arg(200000)->Unit(benchmark::kMillisecond);
BENCHMARK(takeSaved)->Arg(100000)->Arg(200000)->Unit(benchmark::kMillisecond);
BENCHMARK(scrollPage)->Arg(100)->Arg(100000)->Unit(benchmark::kMillisecond);
BENCHMARK(sortTexts)->Unit(benchmark::kMillisecond);
BENCHMARK(sortList)->ArgName("column")->Arg(1)->Arg(2)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    useStyle(application, false);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
