// What each kind of barcode makes of a text.
#pragma once

#include "print/barcode.h"

#include <optional>

using BarcodeSigns = std::optional<QList<Barcode::Sign>>; // nothing: it can't hold this text

BarcodeSigns ean13Signs(const QString &digits);
BarcodeSigns ean8Signs(const QString &digits);
BarcodeSigns code39Signs(const QString &text);
BarcodeSigns code128aSigns(const QString &text); // capitals only
BarcodeSigns code128bSigns(const QString &text);
BarcodeSigns qrCodeSigns(const QString &text);

// The numbers on goods, books and periodicals, as digits for an EAN-13.
QString eanDigits(const QString &text);
QString isbnDigits(const QString &text);
QString issnDigits(const QString &text);
