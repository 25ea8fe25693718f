// A list of 100,000 rows in memory, and its sorting beside std::sort on the same texts.
#include "ui/listsort.h"
#include "windows.h"

#include <QScrollBar>

namespace {

// Times a list box that scrolls and sorts rows held in memory. people() makes records in a
// scattered order, columns() says how a record becomes cells, and RecordRows joins the two for the
// list and for sortedOrder(). The benchmarks need a window system, so main() hands over to
// runWithWindows().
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
        // 100003 is prime, so the numbers do not repeat for up to 100,003 people, yet come in no
        // order. i = 1 gives 7919 and, as 7919 % 5 is 4, the name "de la Cruz 7919".
        const int number = int(i * 7919LL % 100003);
        result.push_back({i + 1, names[number % 5] + u' ' + QString::number(number), number});
    }
    return result;
}

RecordRows<Person>::Columns columns()
{
    RecordRows<Person>::Columns result{{{u"ID"_s}}, {{.name = u"Name"_s, .width = u"1*"_s}, &Person::name}};
    // Columns 2 to 9 are alike. Each cell gets the number beside its text, while column 1 has the
    // text only; sortList() measures one of each kind.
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
        // Wraps at the end: 100 rows give 30, 60, 90, 20 and so on.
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
        // Sorting needs an unsorted copy each round. The texts are shared until begin() detaches
        // them, so copying the list counts in the measured time.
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

BENCHMARK(scrollPage)->Arg(100)->Arg(100000)->Unit(benchmark::kMillisecond);
BENCHMARK(sortTexts)->Unit(benchmark::kMillisecond);
BENCHMARK(sortList)->ArgName("column")->Arg(1)->Arg(2)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
