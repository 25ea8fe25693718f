#include "print/canvas.h"

#include <QBuffer>
#include <QPdfWriter>
#include <gtest/gtest.h>

namespace {

// What a drawing darkens on a white picture.
QRect darkened(double scale, const std::function<void(cQJGraphics &)> &draw, QColor centre = {})
{
    QImage picture(200, 200, QImage::Format_RGB32);
    picture.fill(Qt::white);
    {
        cQJGraphics canvas(picture, scale);
        draw(canvas);
    }
    QRect dark;
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x)
            if (picture.pixelColor(x, y) != Qt::white)
                dark |= QRect(x, y, 1, 1);
    if (centre.isValid()) {
        EXPECT_EQ(picture.pixelColor(dark.center()), centre);
    }
    return dark;
}

} // namespace

TEST(Canvas, CoversTheDotsOfABox)
{
    const QRectF box(10, 20, 40, 30);
    const Pen pens[] = {{Qt::black, 0}, {Qt::black, 1}, {Qt::black, 5}};
    for (const double scale : {0.5, 1.0, 2.0}) {
        const QRect expected = QRectF(box.topLeft() * scale, box.size() * scale).toRect();
        for (const Pen &pen : pens) {
            SCOPED_TRACE(u"pen %1, scale %2"_s.arg(pen.width).arg(scale).toStdString());
            EXPECT_EQ(darkened(
                          scale, [&](auto &canvas) { canvas.DrawRect(box, pen); }, Qt::white),
                      expected);
            EXPECT_EQ(darkened(
                          scale, [&](auto &canvas) { canvas.DrawOval(box, pen); }, Qt::white),
                      expected);
            EXPECT_EQ(darkened(
                          scale,
                          [&](auto &canvas) {
                              canvas.DrawRoundRect(box, {9, 9}, pen);
                          },
                          Qt::white),
                      expected);
        }
        EXPECT_EQ(darkened(
                      scale, [&](auto &canvas) { canvas.FillRect(box, Qt::red); }, Qt::red),
                  expected);
        EXPECT_EQ(darkened(
                      scale, [&](auto &canvas) { canvas.FillOval(box, Qt::red); }, Qt::red),
                  expected);
    }
    for (const QSizeF nothing : {QSizeF(0, 10), QSizeF(10, 0), QSizeF(10, -5)})
        EXPECT_TRUE(darkened(1, [&](auto &canvas) {
                        const QRectF none(QPointF(50, 50), nothing);
                        canvas.DrawRect(none, {});
                        canvas.DrawOval(none, {});
                        canvas.DrawRoundRect(none, {4, 4}, {});
                        canvas.FillRect(none, Qt::black);
                        canvas.FillOval(none, Qt::black);
                        canvas.FillRoundRect(none, {4, 4}, Qt::black);
                    }).isEmpty());
}

TEST(Canvas, KeepsThinLinesVisible)
{
    const auto line = [](auto &canvas) { canvas.DrawLine({10, 20}, {109, 20}, {Qt::black, 1}); };
    EXPECT_EQ(darkened(1, line), QRect(10, 20, 100, 1));
    EXPECT_EQ(darkened(0.24, line).height(), 1);
    for (int y = 0; y < 10; ++y)
        EXPECT_EQ(darkened(0.24,
                           [&](auto &canvas) {
                               canvas.FillRect({0, double(y), 100, 1}, Qt::black);
                           })
                      .height(),
                  1);
}

TEST(Canvas, TurnsAPageByAQuarter)
{
    const auto drawTurned = [](PageRotation direction) {
        return darkened(2, [=](auto &canvas) { // a sheet of 100 x 100 dots
            canvas.SetPageRotate(direction);
            canvas.FillRect({10, 20, 30, 5}, Qt::black);
        });
    };
    EXPECT_EQ(drawTurned(PageRotation::None), QRect(20, 40, 60, 10));
    EXPECT_EQ(drawTurned(PageRotation::CounterClockwise), QRect(40, 120, 10, 60));
    EXPECT_EQ(drawTurned(PageRotation::Clockwise), QRect(150, 20, 10, 60));
}

TEST(Canvas, DrawsTextAsWideAsItIsMeasured)
{
    const TextStyle style{.textSize = 7};
    const double measured = TextMeasure(style, 13.7).StringWidth(u"HHHHHHHHHH"_s);
    for (const double scale : {0.5, 1.0, 1.7}) {
        const QRect drawn = darkened(scale, [&](auto &canvas) {
            canvas.DrawString(u"HHHHHHHHHH"_s, {2, 60}, style, 13.7);
        });
        EXPECT_NEAR(drawn.width(), measured * scale, 3 * scale) << scale; // less the room beside an H
        EXPECT_NEAR(drawn.bottom() + 1, 60 * scale, 1) << scale;
    }
}
