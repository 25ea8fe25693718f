// Draws in the dots of a document on a picture, a printer or a PDF:
//
//     QPdfWriter writer(&file);
//     cQJGraphics canvas(writer);
//     cQJPrintDokument::PrintDokumente(canvas, documents);
//
//     cQJGraphics canvas(picture, zoom); // how many of the picture's dots are one of the document's
//     document.ZeichneSeiteInto(document.seiten[0], canvas);
#pragma once

#include "print/page.h"

#include <QImage>
#include <QPainter>
#include <QPainterPath>

class QPageLayout;
class QPagedPaintDevice;

class cQJGraphics {
public:
    explicit cQJGraphics(QPagedPaintDevice &device);
    explicit cQJGraphics(QImage &picture, double scale = 1);

    // What the user chose to print.
    int ErsteSeite = 1, LetzteSeite = INT_MAX;

    // Begins the first or another sheet of that paper. False when the device takes no more.
    bool NextPage(const QPageLayout &paper, const Resolution &resolution);
    void SetPageRotate(PageRotation direction);

    void DrawLine(QPointF from, QPointF to, const QColor &color, double pen);
    void DrawRect(const QRectF &box, const QColor &color, double pen);
    void DrawRoundRect(const QRectF &box, QSizeF corner, const QColor &color, double pen);
    void DrawOval(const QRectF &box, const QColor &color, double pen);
    void FillRect(const QRectF &box, const QColor &color);
    void FillRoundRect(const QRectF &box, QSizeF corner, const QColor &color);
    void FillOval(const QRectF &box, const QColor &color);
    void FillPath(const QPainterPath &path, const QColor &color) { m_painter.fillPath(path, color); }
    void DrawPicture(const QImage &picture, const QRectF &box, const QRectF &source);
    void DrawString(const QString &text, QPointF baseline, const TextStyle &style,
                    const Resolution &resolution);

private:
    QPagedPaintDevice *m_pages = nullptr;
    QPainter m_painter;
    QTransform m_upright; // from the document's dots to the device's
};
