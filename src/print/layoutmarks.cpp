#include "print/layoutmarks.h"

#include <QRegion>

namespace {

// Draws small texts of one colour.
class Label {
public:
    Label(const cQJPrintDokument &document, cQJGraphics &canvas, int points, const QColor &color = Qt::black)
        : m_canvas(canvas),
          m_style{.textSize = points, .textColor = color},
          m_size(document.resolution().PointToPixel(points))
    {
    }

    void draw(const QString &text, QPointF baseline) { m_canvas.DrawString(text, baseline, m_style, m_size); }
    double height() const { return TextMeasure(m_style, m_size).TextHeight(); }
    double ascent() const { return TextMeasure(m_style, m_size).TextAscent(); }

private:
    cQJGraphics &m_canvas;
    const TextStyle m_style;
    const double m_size;
};

} // namespace

void drawMargins(const cQJPrintDokument &document, cQJGraphics &canvas)
{
    const QRect page = document.seitenBox();
    const auto fillAround = [&](const QRect &box, const QColor &color) {
        for (const QRect &strip : QRegion(page) - box)
            canvas.FillRect(strip, color);
    };
    fillAround(document.randBox(), QColor(208, 208, 208));
    fillAround(document.druckBox(), QColor(224, 224, 224));
    canvas.DrawRect(page, {Qt::black, 3});
}

void drawRaster(const cQJPrintDokument &document, cQJGraphics &canvas, int mm)
{
    const QRect page = document.seitenBox();
    const QColor grey(128, 128, 128);
    Label label(document, canvas, 5, grey);
    const auto dots = [&](double millimetres) { return document.resolution().CmmToPixel(millimetres * 10); };
    const double labels = dots(20); // from the edges
    for (int i = 0; dots(i * mm) < page.height(); ++i) {
        const double y = dots(i * mm);
        canvas.DrawLine({0, y}, {double(page.right()), y}, {grey});
        if (i > 0)
            label.draw(QString::number(i * mm), {labels, y + label.ascent()});
    }
    for (int i = 0; dots(i * mm) < page.width(); ++i) {
        const double x = dots(i * mm);
        canvas.DrawLine({x, 0}, {x, double(page.bottom())}, {grey});
        if (i > 2)
            label.draw(QString::number(i * mm), {x + 4, labels + label.ascent()});
    }
}

void drawAreas(const cQJPrintDokument &document, const cQJPrintSeite &seite, cQJGraphics &canvas)
{
    const double centimetre = document.resolution().CmmToPixel(100);
    Label(document, canvas, 6).draw(document.formatString(), {centimetre, centimetre});
    if (seite.pageRotateDir != PageRotation::None)
        return;
    for (const cQJPrintArea &area : seite.areas) {
        const QColor color = AreaColor(area.area);
        const QRect box = document.areaBox(area);
        canvas.DrawRect(box, {color});
        canvas.DrawLine({0, double(box.top())}, box.topLeft(), {color});
        Label name(document, canvas, 5, color);
        name.draw(AreaName(area.area),
                  {10, area.area == AreaType::Background ? box.top() - 2 : box.top() + name.height()});
    }
}
