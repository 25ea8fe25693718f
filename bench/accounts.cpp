// A chart of 5,000 accounts with 200,000 bookings: opening its page, saving a changed number, and the way to
// the next cell. None of them is to take longer than 100 ms.
#include "firm.h"
#include "views/masterdata/kontenverwaltung.h"
#include "windows.h"

#include <QKeyEvent>

namespace {

// Measures four uses of the page of accounts, all on one firm in memory that is filled at the
// first call of firm() and then shared. Each benchmark makes its own Chart before its loop, so
// filling the firm and making the window aren't timed. The loops then act on the page through its
// controls or key events and end with paint(), so a round includes the drawing. What save() writes
// stays in the shared firm for the benchmarks after it.
struct Chart : PageWindow<wKontenVerwaltung, Content::Konten> {
    using PageWindow::PageWindow;

    static const iQueryContext &firm()
    {
        static const iQueryContext context = [] {
            ErrorList errors;
            const iQueryContext result = swissFirm();
            logInAsSystem();
            Transaction transaction(result.GetDB(), errors);
            // Odd numbers get Typ 1 and Gruppe 4, even ones Typ 0 and Gruppe 3: 2,500 accounts of
            // each.
            insertRows(result, u"KONTO"_s, u"Typ, Gruppe, Status, Nummer, Bezeichnung, Steuersatz"_s,
                       u"i % 2, CASE i % 2 WHEN 0 THEN 3 ELSE 4 END, 1, i, 'Konto ' || i, '-'"_s, 5000);
            // Bookings are spread evenly, 40 to an account and 10 to a trip. Booking 5000 goes to
            // account 1, as 5000 % 5000 + 1 = 1.
            insertRows(result, u"BUCHUNGSLISTE"_s, u"Reise_id, Konto_id, Konto, BuchungExport"_s,
                       u"i % 20000 + 1, i % 5000 + 1, i % 5000 + 1, 0"_s, 200000);
            transaction.commit();
            return result;
        }();
        return context;
    }
    void openAll() { page().SBCDarstellung.SelectButton(2); }
};

void open(benchmark::State &state)
{
    Chart chart(Chart::firm());
    chart.page();
    chart.openAll();
    for (auto _ : state) {
        chart.page().CmdAction(cmd_update);
        chart.paint();
    }
}

void save(benchmark::State &state)
{
    Session::current().showErrors = [](const ErrorList &) {}; // that numbers in bookings have changed
    Chart chart(Chart::firm());
    chart.openAll();
    int number = 10000;
    for (auto _ : state) {
        // Counted up before use, so each round has a new number to save. The first is 10001,
        // beyond the 1 to 5000 given to the accounts.
        chart.page().rows.edit(100, 1, QString::number(++number));
        chart.page().TVBrowser.NewCellAction(100, 1);
        chart.page().PBSichern.click();
        chart.paint();
    }
}

void nextCell(benchmark::State &state)
{
    Chart chart(Chart::firm());
    chart.openAll();
    chart.page().TVBrowser.EditCell(2000, 1);
    for (auto _ : state) {
        QKeyEvent tab(QEvent::KeyPress, Qt::Key_Tab, {});
        // The focus is asked for anew in each round, since the Tab before may have moved it.
        QApplication::sendEvent(chart.window.focusWidget(), &tab);
        chart.paint();
    }
}

void intoClosedFolder(benchmark::State &state)
{
    Chart chart(Chart::firm());
    for (auto _ : state) {
        chart.page().SBCDarstellung.SelectButton(0);
        chart.page().TVBrowser.setListIndex(0);
        QKeyEvent space(QEvent::KeyPress, Qt::Key_Space, {});
        QApplication::sendEvent(&chart.page().TVBrowser, &space);
        chart.paint();
    }
}

} // namespace

BENCHMARK(open)->Unit(benchmark::kMillisecond);
BENCHMARK(save)->Unit(benchmark::kMillisecond);
BENCHMARK(nextCell)->Unit(benchmark::kMillisecond);
BENCHMARK(intoClosedFolder)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
