/*
 * Draws a picture into a canvas at a chosen scale and keeps two scroll bars in step with it. The
 * functions of mZoom do the arithmetic for one side or size; the class holds the picture, the zoom
 * and the scale that follows from both. A new picture, zoom or canvas size has to pass through
 * updateScrollbars(), which sets m_scale and the ranges that paint() then relies on. Scrolling
 * changes neither and just repaints.
 */
#include "views/masterdata/bildansicht.h"

#include "core/numbers.h"
#include "core/pictures.h"

#include <QPainter>

// The tighter side decides: 400 x 200 in a room of 200 x 200 gives min(0.5, 1) = 0.5. The picture
// must not be empty, as its sides are divisors.
float mZoom::fitting(QSize picture, QSize room)
{
    return std::min(float(double(room.width()) / picture.width()),
                    float(double(room.height()) / picture.height()));
}

QSize mZoom::scaled(QSize picture, float scale)
{
    // The height follows from the rounded width, which keeps the proportions: 1000 x 333 at 0.25
    // gives 250 x 83. The product is taken in 64 bits because two large sides could overflow an
    // int.
    const int width = int(picture.width() * double(scale) + 0.5);
    return {width, int(qint64(width) * picture.height() / picture.width())};
}

int mZoom::overhang(int picture, int room, float scale)
{
    return std::max(0, mDouble::DblToInt(picture * double(scale) - room));
}

int mZoom::pageStep(int room)
{
    return mDouble::DblToInt(room * 0.8);
}

int mZoom::lineStep(int room)
{
    // A hundredth of a page, but at least 10: a room of 1500 has pages of 1200 and lines of 12, a
    // room of 800 would get about 6 and so takes 10.
    return std::max(10, mDouble::DblToInt(pageStep(room) / 100.));
}

int mZoom::place(int scaled, int room, int scrolled)
{
    // 100 in a room of 300 starts at 100, in the middle; 500 in the same room, scrolled by 50,
    // starts at -50.
    return scaled < room ? (room - scaled) / 2 : -scrolled;
}

struct Zoom {
    QString caption;
    float scale; // 0: all of the picture
};

static const QList<Zoom> &zooms()
{
    // The position in this list is the number that BBScale reports and choose() takes as its
    // index, so the row "-" needs an entry too.
    static const QList<Zoom> zooms{{u"25 %"_s, .25f},  {u"50 %"_s, .5f},     {u"100 %"_s, 1},
                                   {u"150 %"_s, 1.5f}, {u"200 %"_s, 2},      {u"400 %"_s, 4},
                                   {u"-"_s, 0},        {u"Ganzes Bild"_s, 0}};
    return zooms;
}

cBildAnsicht::cBildAnsicht()
{
    for (const Zoom &zoom : zooms())
        BBScale.rows.AddRow(zoom.caption);
    BBScale.NewAction = [this] { choose(BBScale.MenuValue()); };
    CVSGrafik.setMinimumSize(200, 200);
    CVSGrafik.setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    CVSGrafik.NewPaint = [this](QPainter &painter) { paint(painter); };
    CVSGrafik.NewResized = [this] { updateScrollbars(); };
    CVSGrafik.NewMouseWheel = [this](QPoint, QPoint turned) { return turnWheel(turned); };
    SBHorizontal.NewValueChanged = SBVertical.NewValueChanged = [this] { CVSGrafik.update(); };
    setLayout(flush(column({fill(row({fill(CVSGrafik), SBVertical})), row({BBScale, fill(SBHorizontal)})})));
    choose(int(zooms().size()) - 1);
}

void cBildAnsicht::show(const QImage &picture)
{
    m_picture = picture;
    // paint() compares just the widths, so a new picture of the same width would otherwise be
    // shown with the old pixels.
    m_reduced = {};
    scrollToTop();
    updateScrollbars();
}

void cBildAnsicht::scrollToTop()
{
    SBHorizontal.setValue(0);
    SBVertical.setValue(0);
}

void cBildAnsicht::choose(int zoom)
{
    m_zoom = zoom;
    BBScale.setCaption(zooms()[zoom].caption);
    scrollToTop();
    updateScrollbars();
}

void cBildAnsicht::updateScrollbars()
{
    const float chosen = zooms()[m_zoom].scale;
    // Without a picture the scale may stay 0, since paint() returns before it uses it; fitting()
    // would have nothing to divide by.
    m_scale = chosen > 0 || m_picture.isNull() ? chosen : mZoom::fitting(m_picture.size(), CVSGrafik.size());
    const auto fit = [this](bScrollBar &bar, int picture, int room) {
        const int overhang = mZoom::overhang(picture, room, m_scale);
        bar.setPageStep(mZoom::pageStep(room));
        bar.setSingleStep(mZoom::lineStep(room));
        bar.setMaximum(overhang);
        bar.setEnabled(overhang > 0);
    };
    fit(SBHorizontal, m_picture.width(), CVSGrafik.width());
    fit(SBVertical, m_picture.height(), CVSGrafik.height());
    CVSGrafik.update();
}

// An enlarged picture may have more pixels than there is memory: only what is seen of it is drawn.
void cBildAnsicht::paint(QPainter &painter)
{
    const QSize room = CVSGrafik.size();
    if (m_picture.isNull())
        return painter.drawText(QRect({}, room), Qt::AlignCenter, u"Kein Bild vorhanden!"_s);
    const QSize size = mZoom::scaled(m_picture.size(), m_scale);
    const QPoint place(mZoom::place(size.width(), room.width(), SBHorizontal.value()),
                       mZoom::place(size.height(), room.height(), SBVertical.value()));
    // From 100 % on the painter enlarges the picture itself. A copy at 400 % would have sixteen
    // times as many pixels.
    if (m_scale >= 1) {
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        return painter.drawImage(QRect(place, size), m_picture);
    }
    // The reduced copy survives scrolling and is made again when the width changes; the height
    // depends on the width, so it needs no test of its own.
    if (m_reduced.width() != size.width())
        m_reduced = mGlobalFunctions::ResizePicture(m_picture, size.width());
    painter.drawImage(place, m_reduced);
}

// By four pixels for each line. Touchpads turn it by less than one pixel at a time.
bool cBildAnsicht::turnWheel(QPoint turned)
{
    constexpr int eighthsOfAPixel = 10;
    bScrollBar &bar = turned.y() != 0 ? SBVertical : SBHorizontal;
    m_turned += turned.y() != 0 ? turned.y() : turned.x();
    // What is less than a pixel stays in m_turned for the next call: three turns by 4 add up to
    // 12, which moves the bar by 1 and leaves 2. The remainder keeps its sign, so this works in
    // both directions.
    bar.setValue(bar.value() - m_turned / eighthsOfAPixel);
    m_turned %= eighthsOfAPixel;
    return true;
}
