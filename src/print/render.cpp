#include "print/document.h"
#include "print/layoutmarks.h"
#include "print/picturecache.h"
#include "print/placeholders.h"

namespace {

// Draws the elements of an area. What sticks out above or below is left out; fills and texts are cut.
class ElementPainter {
public:
    ElementPainter(const cQJPrintDokument &document, cQJGraphics &canvas, int exemplar, bool showTextBounds)
        : m_document(document),
          m_resolution(document.resolution()),
          m_canvas(canvas),
          m_exemplar(exemplar),
          m_showTextBounds(showTextBounds)
    {
    }

    void draw(const cQJPrintArea &area)
    {
        m_area = m_document.areaBox(area);
        m_isBackground = area.area == AreaType::Background;
        static const cQJDrawStyle atFirst;
        m_style = &atFirst;
        if (m_canvas.protokoll)
            m_canvas.protokoll->lines << AreaName(area.area) + u"---cQJPrintArea:zeichneAreaInto---"_s;
        for (const cQJPrintElement &element : area.cmd) {
            if (m_canvas.protokoll)
                for (const QString &line : element.toStrings(*m_style))
                    m_canvas.protokoll->lines << u"    "_s + line;
            m_box = element.box.translated(m_area.topLeft());
            m_style = &element.style;
            std::visit(*this, element.content);
        }
    }

    void operator()(const LineElement &line)
    {
        if (line.kind == LineElement::Across)
            m_canvas.DrawLine(QPoint(m_area.left(), m_box.top()), QPoint(m_area.right(), m_box.top()), pen());
        else if (line.kind == LineElement::Down)
            m_canvas.DrawLine(QPoint(m_box.left(), m_area.top()), QPoint(m_box.left(), m_area.bottom()),
                              pen());
        else if (isInArea() && line.kind == LineElement::Rising)
            m_canvas.DrawLine(m_box.bottomLeft(), m_box.topRight(), pen());
        else if (isInArea())
            m_canvas.DrawLine(m_box.topLeft(), m_box.bottomRight(), pen());
    }

    void operator()(const ShapeElement &shape)
    {
        const QColor fill = m_style->fillColor;
        if (shape.filled && shape.form == ShapeElement::Rect)
            m_canvas.FillRect(m_isBackground ? m_box : m_box & rows(), fill);
        else if (!isInArea())
            return;
        else if (shape.form == ShapeElement::Rect)
            m_canvas.DrawRect(m_box, pen());
        else if (shape.form == ShapeElement::Oval)
            shape.filled ? m_canvas.FillOval(m_box, fill) : m_canvas.DrawOval(m_box, pen());
        else
            shape.filled ? m_canvas.FillRoundRect(m_box, shape.corner, fill)
                         : m_canvas.DrawRoundRect(m_box, shape.corner, pen());
    }

    void operator()(const BandElement &) { m_canvas.FillRect(rows(), m_style->fillColor); }

    void operator()(const PictureElement &element)
    {
        const QImage picture = element.pic.isNull()
                                   ? GetPictureViaCache(m_document.queryContext, element.bildname)
                                   : element.pic;
        if (!picture.isNull())
            m_canvas.DrawPicture(picture, m_box, element.source.isEmpty() ? picture.rect() : element.source);
    }

    void operator()(const BarcodeElement &element)
    {
        cQJBarcode::Drawcode(m_canvas, element.code, m_box.topLeft(), element.moduleWidth, m_box.height(),
                             m_style->textColor);
    }

    void operator()(const TextElement &element)
    {
        if (m_showTextBounds)
            m_canvas.DrawRect(m_box, {QColor(0xa16f2e)});
        if (!element.isStyled && (m_box.top() > m_area.bottom() || m_box.left() > m_area.right()))
            return;
        int top = m_box.top();
        for (const TextLine &line : element.text.lines) {
            if (!element.isStyled && top + line.ascent > m_area.bottom() + 1)
                return;
            draw(element.isStyled ? line : filledIn(line), top);
            top += line.hoehe;
        }
    }

private:
    QRect rows() const { return {m_box.left(), m_area.top(), m_box.width(), m_area.height()}; }

    bool isInArea() const
    {
        constexpr int tolerance = 2;
        return m_box.top() >= m_area.top() && m_box.bottom() <= m_area.bottom() + tolerance;
    }

    Pen pen() const
    {
        return {m_style->lineColor, qMax(std::floor(m_resolution.CmmToPixel(m_style->lineWitdh)), 1.0)};
    }

    TextLine filledIn(const TextLine &line) const
    {
        const auto filled = [this](const TextPiece &piece) {
            return PostProzess(piece.text, m_document.seiten.size(), m_exemplar, m_document.exemplaranzahl);
        };
        if (std::ranges::all_of(line.pieces,
                                [&](const TextPiece &piece) { return filled(piece) == piece.text; }))
            return line;
        QList<TextRun> runs;
        for (const TextPiece &piece : line.pieces)
            runs.append({filled(piece), piece.style});
        return lineOf(runs, m_resolution);
    }

    void draw(const TextLine &line, int top)
    {
        constexpr int distance = 3; // from the right edge
        for (const TextPiece &piece : line.pieces) {
            const TextStyle &style = piece.style;
            const double free = m_box.width() - line.width;
            const double start = style.textAlignment == TextStyle::Centre  ? free / 2
                                 : style.textAlignment == TextStyle::Right ? free - distance
                                                                           : 0;
            m_canvas.DrawString(piece.text, {m_box.left() + start + piece.left, top + line.ascent}, style,
                                m_resolution.PointToPixel(style.textSize));
        }
    }

    const cQJPrintDokument &m_document;
    const Resolution m_resolution;
    cQJGraphics &m_canvas;
    const int m_exemplar;
    const bool m_showTextBounds;
    QRect m_area, m_box;
    bool m_isBackground = false;
    const cQJDrawStyle *m_style = nullptr;
};

} // namespace

void cQJPrintDokument::ZeichneSeiteInto(const cQJPrintSeite &seite, cQJGraphics &canvas, int exemplar) const
{
    canvas.SetPageRotate(seite.pageRotateDir);
    if (marks.showLayout)
        drawMargins(*this, canvas);
    ElementPainter painter(*this, canvas, exemplar, marks.showLayout);
    for (const cQJPrintArea &area : seite.areas)
        painter.draw(area);
    if (marks.rasterMM > 0)
        drawRaster(*this, canvas, marks.rasterMM);
    if (marks.showLayout)
        drawAreas(*this, seite, canvas);
}

QImage cQJPrintDokument::picture(const cQJPrintSeite &seite, double scale) const
{
    const QSize size = (QSizeF(sheetSize(seite)) * scale).toSize().expandedTo({1, 1});
    QImage result(size, QImage::Format_RGB32);
    result.fill(Qt::white);
    cQJGraphics canvas(result, scale);
    ZeichneSeiteInto(seite, canvas);
    return result;
}
