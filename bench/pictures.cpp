// The library with 2,000 pictures of 200 kB: its first screen is to be there within 100 ms, and it scrolls
// without a pause, by one screen after the other. Beside them how long a photo of 24 megapixels takes until
// it can be stored; the user sees that.
#include "business/masterdata/media.h"
#include "firm.h"
#include "views/masterdata/bildverwaltung.h"
#include "windows.h"

#include <QScrollBar>

namespace {

constexpr int count = 2000;

// Each preview is as hard to pack as a photo.
QImage photo()
{
    QImage image(400, 300, QImage::Format_RGB32);
    quint32 noise = 1;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            image.setPixel(x, y, noise = noise * 1664525 + 1013904223);
    return image;
}

const iQueryContext &firm()
{
    static const iQueryContext context = [] {
        const iQueryContext result = swissFirm();
        ErrorList errors;
        cMedia media(result);
        media.firma_id = 1;
        media.name = u"Muster"_s;
        media.SetGrafik(photo());
        if (!media.Save(errors))
            qFatal("%s", qPrintable(cErrorLog::LogToString(errors)));
        insertRows(
            result, u"MEDIA"_s, u"Name, Art, Farbtiefe, Hoehe, Breite, Notizen, Grafik, Vorschau"_s,
            u"'Bild ' || i, 1, 32, 300, 400, '', randomblob(200000), (SELECT Vorschau FROM MEDIA WHERE "
            "Name = 'Muster')"_s,
            count - 1);
        logInAsSystem();
        return result;
    }();
    return context;
}

using Library = PageWindow<wBildVerwaltung, Content::Bilder>;

void firstScreen(benchmark::State &state)
{
    for (auto _ : state) {
        state.PauseTiming();
        Library window(firm());
        state.ResumeTiming();
        window.page();
        window.paint();
    }
}

void scrollScreen(benchmark::State &state)
{
    Library window(firm());
    bListBrowser &list = window.page().LBBrowser;
    QPixmap screen(list.size());
    int row = 0;
    for (auto _ : state) {
        list.scrollToKey(list.GetRowID(row = (row + 7) % count));
        list.render(&screen);
    }
}

void encodePhoto(benchmark::State &state)
{
    const QImage picture = photo().scaled(6000, 4000);
    cMedia media(firm());
    for (auto _ : state)
        benchmark::DoNotOptimize(media.SetGrafik(picture));
}

} // namespace

BENCHMARK(firstScreen)->Unit(benchmark::kMillisecond);
BENCHMARK(scrollScreen)->Unit(benchmark::kMillisecond);
BENCHMARK(encodePhoto)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
