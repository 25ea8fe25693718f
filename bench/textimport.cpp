// Text imports of 100,000 journeys: they are to be read and listed within two seconds, a sample of them
// within 100 ms, and what the user types or marks is to be checked at once.
#include "business/exchange/textimport.h"
#include "business/exchange/textexport.h"
#include "business/exchange/zuordnung.h"
#include "core/progress.h"
#include "firm.h"

#include <QTemporaryDir>
#include <benchmark/benchmark.h>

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

} // namespace

BENCHMARK(loadJourneys)->Unit(benchmark::kMillisecond);
BENCHMARK(readSample)->Unit(benchmark::kMillisecond);
BENCHMARK(typeReading)->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
