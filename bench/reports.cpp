// The reports of 500 trips, from their records to a PDF of 1,000 pages: 3.5 s at most. Beside them the
// toolkit's own painter, which writes the same texts.
#include "app/memory.h"
#include "core/programfolders.h"
#include "firm.h"
#include "forms/formjob.h"
#include "print/pdf.h"
#include "storedtrips.h"
#include "support/pagetexts.h"
#include "views/trips/reisedruck.h"
#include "windows.h"

#include <QPdfWriter>
#include <QTemporaryDir>

namespace {

constexpr int trips = 500;
const QTemporaryDir folder;
std::vector<QStringList> pages; // what stands on them

std::vector<cFormData> documents(const iQueryContext &context, ErrorList &errors)
{
    Druckauftrag job{context, ofFirm<Reisesaetze>(context, errors), {}};
    std::vector<cReise> found = list<cReise>(context, errors);
    cReise::LoadAbrechnungen(found, errors);
    for (cReise &trip : found) {
        Reisekostenabrechnung result = GetReisekostenabrechnung(trip, *job.rates);
        job.reisen.push_back({std::move(trip), std::move(result)});
    }
    return GetReiseberichte(job);
}

void reports(benchmark::State &state)
{
    ErrorList errors;
    const iQueryContext context = swissFirm();
    storeTrips(context, trips);
    context.GetDB().execute(u"INSERT INTO BELEG (Firma_id, Source, Source_id, Datum, Text, SummeSW) SELECT "
                            "Firma_id, Source, Source_id, Datum, Text || i, SummeSW FROM BELEG, "
                            "(SELECT _rowid i FROM REISE LIMIT 4)"_s);
    const iQueryContext delivered(
        1, 1, Database::open(templateFolder() + u"/Template.sdb"_s, {}, Database::ReadOnly, errors));
    const auto form = byKey<cFormularNT>(delivered, errors, u"Reisebericht"_s);
    const auto paper = std::make_shared<cPrinterSetup>(PrinterSetup(), form->ausrichtung);
    for (auto _ : state) {
        const std::vector<cFormData> data = documents(context, errors);
        const FormResult result = run({.form = *form, .data = data, .paper = paper});
        Progress progress;
        if (!result.isComplete ||
            !writePdf(result.documents, folder.filePath(u"a.pdf"_s), {}, progress, errors))
            qFatal("%s", qPrintable(cErrorLog::LogToString(result.errors + errors)));
        pages.clear();
        for (const cQJPrintDokument &document : result.documents)
            std::ranges::transform(document.seiten, std::back_inserter(pages), textsOf);
    }
    state.counters["pages"] = double(pages.size());
}

void plainPages(benchmark::State &state)
{
    for (auto _ : state) {
        QPdfWriter writer(folder.filePath(u"b.pdf"_s));
        writer.setResolution(300);
        QPainter painter(&writer);
        for (const QStringList &texts : pages) {
            if (&texts != &pages[0])
                writer.newPage();
            for (qsizetype i = 0; i < texts.size(); ++i)
                painter.drawText(100 + int(i % 4) * 500, 200 + int(i / 4) * 60, texts[i]);
        }
    }
}

} // namespace

BENCHMARK(reports)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK(plainPages)->Unit(benchmark::kMillisecond)->Iterations(3);

int main(int argc, char **argv)
{
    keepFreedMemory();
    return runWithWindows(argc, argv);
}
