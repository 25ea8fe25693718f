#include "print/barcode.h"
#include "print/canvas.h"

// The bars are one shape, so that no viewer shows seams between them.
void cQJBarcode::Drawcode(cQJGraphics &canvas, const Barcode &code, QPointF corner, int moduleWidth,
                          int height, const QColor &color)
{
    if (code.signs.isEmpty() || moduleWidth <= 0 || height <= 0)
        return;
    const TextStyle style{.textColor = color};
    const double textSize = 8 * moduleWidth;
    const double captionHeight =
        qMin(std::floor(TextMeasure(style, textSize).TextAscent()) + 1, height / 2.0);
    const QSizeF module =
        code.isSquare ? QSizeF(height, height) / code.signs.size() : QSizeF(moduleWidth, height);

    QPainterPath bars;
    QPointF place = corner;
    for (const auto &[modules, caption] : code.signs) {
        const double barHeight = module.height() - (caption.isEmpty() ? 0 : captionHeight);
        for (qsizetype start = modules.indexOf('1'), end; start >= 0; start = modules.indexOf('1', end)) {
            end = modules.indexOf('0', start);
            if (end < 0)
                end = modules.size();
            bars.addRect(place.x() + start * module.width(), place.y(), (end - start) * module.width(),
                         barHeight);
        }
        if (!caption.isEmpty())
            canvas.DrawString(caption, {place.x() + 3, corner.y() + height}, style, textSize);
        place += code.isSquare ? QPointF(0, module.height()) : QPointF(modules.size() * module.width(), 0);
    }
    canvas.FillPath(bars, color);
}
