// Lengths on paper: forms count in tenths of a millimetre, texts in points, pages in dots of one resolution.
#pragma once

#include <QtGlobal>

struct Resolution {
    double dpi = 300; // dots per inch

    double CmmToPixel(double cmm) const { return cmm * (dpi / 254); }
    double PixelToCmm(double dots) const { return dots / (dpi / 254); }
    double PointToPixel(double points) const { return qMax(points * (dpi / 72), 1.0); }
};
