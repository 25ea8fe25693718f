// A PDF of statements, beside the toolkit's own painter drawing the same: 40 lines of text, lines, fills and
// a picture on each page. Neither takes more memory for more pages.
#include "print/pdf.h"
#include "windows.h"

#include <QFile>
#include <QPdfWriter>
#include <QTemporaryDir>

namespace {

// Writes the same pages as PDF in two ways and compares time and memory. drawPlain() paints them
// straight onto a QPdfWriter, while document() first lays them out as print areas that writePdf()
// then writes. Both take positions, texts and picture from the same constants and helpers, in dots
// at 300 per inch, so a change to one layout has to be made in the other too. writePages() runs
// either way and reports the memory that remains in use.
constexpr int lines = 40, lineHeight = 60, columns = 3, columnWidth = 600;
const QRect band(100, 100, 1800, 60), logo(1500, 2700, 400, 300);

const QImage &picture()
{
    // One image for all pages and both ways, so that making it is not measured again and again.
    static const QImage result = [] {
        QImage image(400, 300, QImage::Format_RGB32);
        image.fill(Qt::darkBlue);
        return image;
    }();
    return result;
}

QString textAt(int page, int line, int column)
{
    return u"Tag %1, Betrag %2"_s.arg(line + column).arg(page * 100 + line);
}

void drawPlain(QPdfWriter &writer, int pages)
{
    QPainter painter(&writer);
    QFont font(u"Liberation Sans"_s);
    font.setPointSizeF(9);
    painter.setFont(font);
    for (int page = 0; page < pages; ++page) {
        // The writer begins with a page of its own, so only the later ones are added; otherwise
        // the file would start with an empty page.
        if (page > 0)
            writer.newPage();
        painter.fillRect(band, Qt::lightGray);
        for (int line = 0; line < lines; ++line) {
            const int y = 200 + line * lineHeight;
            painter.drawLine(100, y, 1900, y);
            // drawText() takes the baseline, hence 40 dots below the line. document() gives the
            // box of the text instead, which begins at the line.
            for (int column = 0; column < columns; ++column)
                painter.drawText(100 + column * columnWidth, y + 40, textAt(page, line, column));
        }
        painter.drawImage(logo, picture());
    }
}

cQJPrintDokument document(int pages)
{
    cPrinterSetup setup;
    setup.horizontalRes = setup.verticalRes = 300;
    // An A4 page at 300 dots per inch.
    setup.pageWidth = 2480;
    setup.pageHeight = 3508;
    cQJPrintDokument result(setup);
    cQJDrawStyle grey;
    grey.fillColor = Qt::lightGray;
    for (int page = 0; page < pages; ++page) {
        cQJPrintArea area;
        area.areaWidth = setup.pageWidth;
        area.areaHeight = setup.pageHeight;
        area.cmd.push_back({band, grey, ShapeElement{ShapeElement::Rect, true}});
        for (int line = 0; line < lines; ++line) {
            const int y = 200 + line * lineHeight;
            // 1801 wide, because drawLine() from 100 to 1900 includes both ends.
            area.cmd.push_back({QRect(100, y, 1801, 1), {}, LineElement()});
            for (int column = 0; column < columns; ++column) {
                TextElement text;
                // The text is broken to the column's width at the resolution of the document, with
                // the same 9 points as in drawPlain().
                text.text.SplitLines(textAt(page, line, column), columnWidth, {.textSize = 9},
                                     result.resolution());
                area.cmd.push_back({QRect(100 + column * columnWidth, y, columnWidth, lineHeight), {}, text});
            }
        }
        area.cmd.push_back({logo, {}, PictureElement{{}, {}, picture()}});
        result.seiten.push_back({page + 1, PageRotation::None, {std::move(area)}});
    }
    return result;
}

double usedMegabytes()
{
    // The second number in statm is the resident memory in pages of 4 kB: 25,600 pages give 100
    // MB. Where the file does not exist, the result is 0.
    QFile file(u"/proc/self/statm"_s);
    return file.open(QIODevice::ReadOnly) ? file.readAll().split(' ')[1].toDouble() * 4 / 1024 : 0;
}

template <typename Write>
void writePages(benchmark::State &state, Write write)
{
    const QTemporaryDir folder;
    const double before = usedMegabytes();
    // Each round writes over the same file. The memory is read before the first and after the last
    // round, so it shows what stays in use and not the peak between.
    for (auto _ : state)
        write(folder.filePath(u"pages.pdf"_s), int(state.range(0)));
    state.counters["MB more"] = usedMegabytes() - before;
}

void plainPages(benchmark::State &state)
{
    writePages(state, [](const QString &path, int pages) {
        QPdfWriter writer(path);
        writer.setResolution(300);
        drawPlain(writer, pages);
    });
}

void documentPages(benchmark::State &state)
{
    // Laid out before writePages() takes its first reading, so the counter shows what writing
    // needs and not what the document itself holds.
    const cQJPrintDokument pages = document(int(state.range(0)));
    writePages(state, [&](const QString &path, int) {
        Progress progress;
        ErrorList errors;
        if (!writePdf({&pages, 1}, path, {}, progress, errors))
            qFatal("no file");
    });
}

void layOutPages(benchmark::State &state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(document(int(state.range(0))));
}

} // namespace

// Ten times the pages, to see whether the memory grows with them.
BENCHMARK(plainPages)->Arg(100)->Arg(1000)->Unit(benchmark::kMillisecond);
BENCHMARK(documentPages)->Arg(100)->Arg(1000)->Unit(benchmark::kMillisecond);
BENCHMARK(layOutPages)->Arg(1000)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
