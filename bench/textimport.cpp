// Text imports of 100,000 journeys: they are to be read and listed within two seconds, a sample of them
// within 100 ms, and nobody waits while he scrolls, marks or types.
#include "business/exchange/textimport.h"
#include "business/exchange/textexport.h"
#include "business/exchange/zuordnung.h"
#include "core/files.h"
#include "core/progress.h"
#include "firm.h"
#include "views/exchange/textimporthandler.h"
#include "windows.h"

#include <QScrollBar>
#include <QTemporaryDir>

namespace {

// Members are initialised in the order they are declared: the path needs the folder, and the
// definition needs the context. The folder has to live as long as the file is read, since
// QTemporaryDir removes itself with its files when it is destroyed.
struct WrittenJourneys {
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"fahrten.txt"_s);
    const iQueryContext context = firmWith(100000);
    cImport definition{context};

    WrittenJourneys()
    {
        // Export and import share area and encoding, so that the file written here is read back by
        // the same rules.
        cExport written(context);
        written.bereich = definition.bereich = u"Fahrten"_s;
        written.plattform = definition.plattform = mString::Utf8;
        setExportedFields(written, exportFields(written.bereich));
        const QStringList names = exportedFields(written);
        Zuordnung fields = assignedFields(definition);
        // Each field of the import takes its column from the place of its name among the exported
        // fields: the third name exported is column 2. A field that was not exported gets -1 from
        // indexOf().
        for (AssignedField &field : fields)
            field.column = int(names.indexOf(field.name));
        assignFields(definition, fields);
        ErrorList errors;
        Progress progress;
        cTextExport(context, written, {}).write(path, progress, errors);
    }
    void load(TextImport &import) const
    {
        ErrorList errors;
        // An import that breaks off early would look like a fast one, so anything but the full
        // 100,000 rows ends the program with the errors collected.
        if (!import.load(path, errors) || import.rows.size() != 100000)
            qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
    }
};

void loadJourneys(benchmark::State &state)
{
    // The firm and the file are made once, before the loop, and are not part of the time measured.
    const WrittenJourneys file;
    for (auto _ : state) {
        TextImport import(file.context, file.definition);
        file.load(import);
    }
}

void readSample(benchmark::State &state)
{
    const WrittenJourneys file;
    ErrorList errors;
    // The same call as for a whole file, but with .most set to 70. DoNotOptimize() keeps the
    // compiler from dropping a result that nobody uses.
    for (auto _ : state)
        benchmark::DoNotOptimize(
            readImportFile(file.context, file.definition, file.path, {.most = 70}, errors));
}

void typeReading(benchmark::State &state)
{
    const WrittenJourneys file;
    TextImport import(file.context, file.definition);
    file.load(import);
    // The distance of the found field from the beginning of import.fields is also its index in the
    // field list of a row.
    const auto field = std::ranges::find(import.fields, u"KmGefahren"_s, &TextFieldName::name);
    // Counts on through all rounds, so each check meets a value that differs from the one before:
    // "1", "2", "3".
    int typed = 0;
    for (auto _ : state) {
        import.rows[500].field[field - import.fields.begin()] = QString::number(++typed);
        import.checkKmStand(500);
    }
}

// Of a bank that writes the signs in a column of their own.
void importReceipts(benchmark::State &state)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"umsatz.csv"_s);
    QByteArray lines("Buchungstag;Valuta;Empfänger;Verwendungszweck;Währung;Umsatz;S/H;Saldo\n");
    // Row 25 reads 08.03.2026, Gasthof Krone 25, 1.035,50 and S. The day stays between 1 and 9, so
    // the leading "0" is right for each row, and the amounts run from 1.010,50 to 1.099,50. Every
    // twentieth row, beginning with row 0, has H instead of S.
    for (int i = 0; i < 200000; ++i)
        lines += "0" + QByteArray::number(i % 9 + 1) + ".03.2026;05.03.2026;Gasthof Krone " +
                 QByteArray::number(i % 700) + ";Kartenzahlung " + QByteArray::number(i) + ";CHF;1.0" +
                 QByteArray::number(i % 90 + 10) + ",50;" + (i % 20 ? "S" : "H") + ";2.000,00\n";
    for (auto _ : state) {
        // Setting up the firm, the definition and the file is repeated in each round but not
        // timed. What is measured is load() and, if asked for, run().
        state.PauseTiming();
        const iQueryContext context = swissFirm();
        insertRows(context, u"WAEHRUNG"_s, u"ISOCode, Kurs"_s, u"'CHF', 1"_s, 1);
        // OR IGNORE lets a user 1 that is there already stay as he is.
        context.GetDB().execute(u"INSERT OR IGNORE INTO BENUTZER (_rowid) VALUES (1)"_s);
        cImport definition(context);
        definition.bereich = u"Belege"_s;
        definition.sepFeld = cTextDefinition::Semikolon;
        definition.plattform = mString::IsoLatin1;
        definition.startZeile = 2;
        // Pairs of a field and its column, counted from 0 in the header above: Datum is
        // Buchungstag, Notiz is Verwendungszweck, Betrag is Umsatz and Währung is column 4.
        definition.zuordnung = u"Datum\\0\\Notiz\\3\\Betrag\\5\\Währung\\4"_s;
        ErrorList errors;
        mFileSystem::WriteFile(path, lines, errors);
        state.ResumeTiming();
        TextImport import(context, definition);
        if (!import.load(path, errors) || import.rows.size() != 200000)
            qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
        // With 0 the round ends after loading, with 1 the rows are imported too. The difference
        // between the two results is the cost of run().
        if (state.range(0) == 0)
            continue;
        Progress progress;
        if (const ImportResult result = import.run(progress); result.imported != 200000)
            qFatal("%s", qPrintable(cErrorLog::LogToString(result.notes) + import.rows[0].message));
    }
}

// As the user sees them.
struct ListedJourneys : WrittenJourneys {
    // The base class is complete before this member is built, and is destroyed after it, so the
    // file and the firm outlast the handler.
    cTextImportHandler handler;
    RowId id = 0;

    ListedJourneys()
    {
        ErrorList errors;
        definition.name = u"Fahrten"_s;
        definition.datei = QFileInfo(path).fileName();
        definition.ordner = folder.path();
        // Saved first, because LoadText() gets the definition by its row id.
        definition.Save(errors);
        id = definition.GetRowID();
        handler.resize(1100, 700);
        handler.show();
        list();
    }
    void list()
    {
        if (!handler.LoadText(context, id))
            qFatal("The journeys can't be listed.");
        paint();
    }
    // grab() renders the widget into a pixmap at once, so that painting falls into the round that
    // caused it and not into a later event.
    void paint() { benchmark::DoNotOptimize(handler.grab()); }
};

void listJourneys(benchmark::State &state)
{
    ListedJourneys journeys;
    for (auto _ : state)
        journeys.list();
}

void scrollJourneys(benchmark::State &state)
{
    ListedJourneys journeys;
    for (auto _ : state) {
        // Moves on by one page per round. At the end of the list the bar stays where it is, and
        // further rounds paint the last page again.
        journeys.handler.LBBrowser.verticalScrollBar()->triggerAction(QScrollBar::SliderPageStepAdd);
        journeys.paint();
    }
}

void markJourneys(benchmark::State &state)
{
    ListedJourneys journeys;
    QMenu menu;
    journeys.handler.fillMenu(menu);
    for (auto _ : state) {
        // Taken by its position: if fillMenu() puts another command third, that one is measured
        // instead.
        menu.actions()[2]->trigger(); // all of them
        journeys.paint();
    }
}

} // namespace

BENCHMARK(loadJourneys)->Unit(benchmark::kMillisecond);
BENCHMARK(importReceipts)->ArgNames({"stored"})->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
BENCHMARK(readSample)->Unit(benchmark::kMillisecond);
BENCHMARK(typeReading)->Unit(benchmark::kMillisecond);
BENCHMARK(listJourneys)->Unit(benchmark::kMillisecond);
BENCHMARK(scrollJourneys)->Unit(benchmark::kMillisecond);
BENCHMARK(markJourneys)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
