// Statements of two pages with 60 lines: one is shown within 100 ms, 500 become a PDF within 20 s.
#include "forms/pageview.h"
#include "windows.h"

#include <QPdfWriter>
#include <QTemporaryFile>

// Times a statement in the preview, its layout alone, and the way to a PDF. The script here draws
// the pages; trips() supplies the table it reads, and form() wraps the script without storing it.
// layout() and pdf() go through statements(), which lays out the given number of trips in one run,
// while preview() hands form and data to the view.
static const QString statement = uR"(
    #BeginDocument
    SetDocument(160, 140, 160, 110)
    dim Summe as number
    #BeginHeader
    SetArea(150)
    SetTextSize(11)
    SetTextBold(TRUE)
    DrawText("Reisekostenbericht", 0, 0, 1000, 60)
    FillRect(0, 120, PAGE_WIDTH, 4)
    #BeginFooter
    SetArea(70)
    DrawText("Seite " + NumToText(PAGE_NUMBER) + " von " + PostPageCount(), 0, 30, PAGE_WIDTH, 40, ALIGN_RIGHT)
    #BeginTableHeader
    SetCurrentTable("Abrechnung")
    SetArea(60)
    DrawText("Datum", 0, 10, 200, 40)
    DrawText("Kostenart", 220, 10, 800, 40)
    DrawText("Betrag", 1400, 10, 300, 40, ALIGN_RIGHT)
    #BeginTableRow
    SetArea(60, AREA_AUTOSIZE)
    set Summe to Summe + Betrag
    SetTextSize(9)
    DrawText(DateToText(Datum), 0, 10, 200, 40)
    DrawText(Kostenart, 220, 10, 800, 40)
    DrawText(Format(Betrag * 1.19, "#,##0.00"), 1040, 10, 300, 40, ALIGN_RIGHT)
    DrawText(Format(Betrag, "#,##0.00"), 1400, 10, 300, 40, ALIGN_RIGHT)
    FillRect(0, AREA_CURRENTHEIGHT + 12, PAGE_WIDTH, 1)
    #BeginTableFooter
    SetArea(60)
    DrawText(Format(Summe, "#,##0.00"), 1400, 10, 300, 40, ALIGN_RIGHT))"_s;

struct Line {
    QDate date;
    QString kind;
    double amount;
};

static std::vector<cFormData> trips(int count)
{
    // The names tie the members to the script, which reads Datum, Kostenart and Betrag in its
    // table rows.
    static const FormFields<Line> fields = {
        {u"Datum"_s, &Line::date}, {u"Kostenart"_s, &Line::kind}, {u"Betrag"_s, &Line::amount}};
    // Sixty equal lines of 33.5, so the script's Summe comes to 2010. They are enough to need a
    // second page.
    const std::vector<Line> lines(60, {QDate(2026, 3, 2), u"Verpflegung, ganzer Tag im Ausland"_s, 33.5});
    cFormData trip{iQueryContext()};
    // The same table name as in SetCurrentTable() of the script.
    trip.SetTableData(u"Abrechnung"_s, fields, lines);
    // One trip is filled and then copied, so all statements are alike.
    return std::vector<cFormData>(count, trip);
}

static cFormularNT form()
{
    cFormularNT form{iQueryContext()};
    form.source = statement;
    return form;
}

static std::shared_ptr<cPrinterSetup> a4()
{
    return std::make_shared<cPrinterSetup>(PrinterSetup());
}

static FormResult statements(int count)
{
    return run({.form = form(), .data = trips(count), .paper = a4()});
}

static void preview(benchmark::State &state)
{
    const cFormularNT chosen = form();
    const std::vector<cFormData> trip = trips(1);
    for (auto _ : state) {
        // A new view in each round, so nothing laid out before can be reused; form and data are
        // ready before the loop.
        cQJSeitenAnsicht view;
        view.resize(950, 700);
        view.StartVorschau({.form = chosen, .data = trip, .paper = a4()});
        // Makes the view draw, without being shown on the screen.
        view.grab();
    }
}
BENCHMARK(preview)->Unit(benchmark::kMillisecond);

static void layout(benchmark::State &state)
{
    for (auto _ : state) {
        // Looks at the last statement only, which also tells that the run got to its end.
        if (statements(int(state.range(0))).documents.back().seiten.size() != 2)
            state.SkipWithError("two pages are expected");
    }
}
BENCHMARK(layout)->Arg(1)->Arg(500)->Unit(benchmark::kMillisecond);

static void pdf(benchmark::State &state)
{
    for (auto _ : state) {
        // Declared before the writer and the canvas, so it outlives both and takes what they write
        // on closing. The file is removed at the end of the round.
        QTemporaryFile file;
        file.open();
        QPdfWriter writer(&file);
        cQJGraphics canvas(writer);
        // The layout happens here too, within the time for the PDF.
        cQJPrintDokument::PrintDokumente(canvas, statements(int(state.range(0))).documents);
    }
}
BENCHMARK(pdf)->Arg(500)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
