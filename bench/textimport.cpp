// Text imports of 100,000 journeys: they are to be read and listed within two seconds, a sample of them
// within 100 ms, and nobody waits while he scrolls, marks or types.
#include "business/exchange/textimport.h"
#include "business/exchange/textexport.h"
#include "business/exchange/zuordnung.h"
#include "core/progress.h"
#include "firm.h"
#include "views/exchange/textimporthandler.h"
#include "windows.h"

#include <QScrollBar>
#include <QTemporaryDir>

namespace {

struct WrittenJourneys {
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"fahrten.txt"_s);
    const iQueryContext context = firmWith(100000);
    cImport definition{context};

    WrittenJourneys()
    {
        cExport written(context);
        written.bereich = definition.bereich = u"Fahrten"_s;
        written.plattform = definition.plattform = mString::Utf8;
        setExportedFields(written, exportFields(written.bereich));
        const QStringList names = exportedFields(written);
        Zuordnung fields = assignedFields(definition);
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
        if (!import.load(path, errors) || import.rows.size() != 100000)
            qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
    }
};

void loadJourneys(benchmark::State &state)
{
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
    for (auto _ : state)
        benchmark::DoNotOptimize(
            readImportFile(file.context, file.definition, file.path, {.most = 70}, errors));
}

void typeReading(benchmark::State &state)
{
    const WrittenJourneys file;
    TextImport import(file.context, file.definition);
    file.load(import);
    const auto field = std::ranges::find(import.fields, u"KmGefahren"_s, &TextFieldName::name);
    int typed = 0;
    for (auto _ : state) {
        import.rows[500].field[field - import.fields.begin()] = QString::number(++typed);
        import.checkKmStand(500);
    }
}

// As the user sees them.
struct ListedJourneys : WrittenJourneys {
    cTextImportHandler handler;
    RowId id = 0;

    ListedJourneys()
    {
        ErrorList errors;
        definition.name = u"Fahrten"_s;
        definition.datei = QFileInfo(path).fileName();
        definition.ordner = folder.path();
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
        menu.actions()[2]->trigger(); // all of them
        journeys.paint();
    }
}

} // namespace

BENCHMARK(loadJourneys)->Unit(benchmark::kMillisecond);
BENCHMARK(readSample)->Unit(benchmark::kMillisecond);
BENCHMARK(typeReading)->Unit(benchmark::kMillisecond);
BENCHMARK(listJourneys)->Unit(benchmark::kMillisecond);
BENCHMARK(scrollJourneys)->Unit(benchmark::kMillisecond);
BENCHMARK(markJourneys)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
