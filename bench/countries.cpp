// Keeping 400 countries with three flat rates for each, that have changed every year for 20 years: both pages
// open and take a saved record within 100 ms; all countries are changed at once within a second. The database
// is a file, as that of a user.
#include "business/masterdata/pauschale.h"
#include "content/editors.h"
#include "content/runoverrows.h"
#include "firm.h"
#include "views/masterdata/landverwaltung.h"
#include "views/masterdata/pauschalenverwaltung.h"
#include "windows.h"

#include <QTemporaryDir>

namespace {

// Times the pages of countries and of flat rates, and a change of all countries at once, on one
// database file. The first call fills that file; later calls return the same context, so the
// benchmarks share the data and see what earlier ones have saved. The templates open() and save()
// serve both pages, with the window, record and content as parameters. changeAll() works without a
// window.
const iQueryContext &firm()
{
    static const QTemporaryDir folder;
    static const iQueryContext context = [] {
        ErrorList errors;
        const iQueryContext context = swissFirm(folder.filePath(u"Travel.sdb"_s));
        Transaction transaction(context.GetDB(), errors);
        insertRows(context, u"LAND"_s, u"Land_id, Name, ISOCode, Gruppe, Status"_s,
                   u"i, 'Land ' || i, 'XX', i % 6, 1"_s, 400);
        cPauschalSaetze rates;
        // Twenty rates, from 7005 for 2005 to 7024 for 2024. All 1,200 records get this same
        // history.
        for (int year = 2005; year < 2025; ++year)
            rates.add({year, 1, 1}, 5000 + year);
        for (int country = 1; country <= 400; ++country) {
            for (int type = 1; type <= 3; ++type) {
                cPauschale rate(context);
                rate.firma_id = 1;
                rate.inland_id = rules(context).land;
                rate.pauschaleArt = cPauschale::Ausland;
                rate.pauschaleTyp = type;
                // Has to match the names inserted into LAND above, as the rate refers to its
                // country by name.
                rate.auslandName = u"Land %1"_s.arg(country);
                rate.name = u"%1 %2"_s.arg(rate.auslandName).arg(type);
                rate.pauschaleSatz = rates;
                rate.Save(errors, false);
            }
        }
        // The saves above don't check their results; their errors gather in the one list and are
        // looked at here.
        if (!transaction.commit() || !errors.isEmpty())
            qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
        logInAsSystem();
        return context;
    }();
    return context;
}

struct Laender : PageWindow<wLandVerwaltung, Content::Laender> {
    using PageWindow::PageWindow;
};
struct Pauschalen : PageWindow<wPauschalenVerwaltung, Content::Pauschalen> {
    using PageWindow::PageWindow;
};

template <class Page>
void open(benchmark::State &state)
{
    const iQueryContext context = firm();
    for (auto _ : state) {
        // Made anew in each round, so building and destroying the window count as well.
        Page shown(context);
        shown.page();
        shown.paint();
    }
}

template <class Page, class Record, Content content>
void save(benchmark::State &state)
{
    const iQueryContext context = firm();
    Page shown(context);
    shown.page();
    for (auto _ : state) {
        ErrorList errors;
        Record record(context);
        // The record is saved as it was loaded: the time is that of saving and showing, whatever
        // the content.
        if (!record.Load(200, errors) || !record.Save(errors))
            qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
        // Tells the open page about the record, since the save went past it.
        changed(1, content, record.GetRowID());
        shown.paint();
    }
}

void changeAll(benchmark::State &state)
{
    const iQueryContext context = firm();
    std::vector<RowId> all;
    for (RowId id = 1; id <= 400; ++id)
        all.push_back(id);
    int continent = 0;
    for (auto _ : state) {
        // The groups go 1, 2, 3, 4, 5, 0 and round again. No round repeats the group of the one
        // before, so from the second on every country really changes.
        const cLandStapelBearbeiten change{.gruppe = ++continent % 6};
        const bool done = runOverRecords<cLand>(
            context, all, changeJob({Noun::Das, u"Land"_s, u"Länder"_s}),
            [&](cLand &country, ErrorList &errors) { return country.BatchChange(errors, change); });
        // Counts the countries that now have the new group. A run that leaves some out must not
        // pass for a fast one. The count is part of the time.
        const Selection changed{.where = u"Gruppe = ?"_s, .values = {*change.gruppe}};
        if (!done || count(context, tableOf<cLand>(context), changed) != 400)
            qFatal("Not all countries were changed");
    }
}

} // namespace

BENCHMARK(open<Laender>)->Unit(benchmark::kMillisecond);
BENCHMARK(open<Pauschalen>)->Unit(benchmark::kMillisecond);
BENCHMARK(save<Laender, cLand, Content::Laender>)->Unit(benchmark::kMillisecond);
BENCHMARK(save<Pauschalen, cPauschale, Content::Pauschalen>)->Unit(benchmark::kMillisecond);
// Registered last and so run last by default: the pages before it show the groups as they were
// filled in.
BENCHMARK(changeAll)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
