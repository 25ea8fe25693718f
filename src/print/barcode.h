// Barcodes and QR codes: a text becomes dark and light modules, and captions for who can't scan them.
//
//     const Barcode code = cQJBarcode::Create(cQJBarcode::EAN13, u"590123412345"_s, errors);
#pragma once

#include "core/errors.h"

#include <QColor>
#include <QPointF>

class cQJGraphics;
class cZBScript;

// The signs of a barcode from left to right, or the rows of a square one from the top. None: nothing to draw.
struct Barcode {
    struct Sign {
        QByteArray modules;   // '1' is dark, '0' light
        QString caption = {}; // below the bars, which make room for it
    };
    QList<Sign> signs;
    bool isSquare = false;
};

namespace cQJBarcode {

// The kinds that can be drawn, with the numbers that forms know them by.
enum CODETYP {
    EAN8 = 0,
    EAN13 = 1,
    CODE39 = 5,
    CODE128b = 8,
    ISBN = 9,
    ISSN = 10,
    CODE128a = 11,
    QRCode = 13,
};

// A text that this kind can't hold is an error, and nothing to draw; another number just draws nothing.
Barcode Create(int code, const QString &text, ErrorList &errors, bool textAusgabe = true);

// Its corner is the upper left one. A square code is as wide as it is high.
void Drawcode(cQJGraphics &canvas, const Barcode &code, QPointF corner, int moduleWidth, int height,
              const QColor &color);

QString CodeName(int code);
void DefineConstant(cZBScript &script); // BARCODE_EAN13 and so on

// The check digit of 7 or 12 digits; empty for any other text.
QString CalcEAN_PZ(const QString &digits);

// Whose articles' numbers begin with these two or three digits; empty where it isn't known.
QString countryCodes(const QString &prefix);

} // namespace cQJBarcode
