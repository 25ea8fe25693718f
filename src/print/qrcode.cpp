#include "print/barcodekinds.h"

#include <memory>
#include <qrencode.h>

BarcodeSigns qrCodeSigns(const QString &text)
{
    if (text.isEmpty())
        return BarcodeSigns(std::in_place);
    if (text.contains(QChar::Null)) // would end it
        return {};
    const std::unique_ptr<QRcode, decltype(&QRcode_free)> code(
        QRcode_encodeString(text.toUtf8(), 0, QR_ECLEVEL_L, QR_MODE_8, true), QRcode_free);
    if (!code) // too long
        return {};
    QList<Barcode::Sign> rows(code->width);
    const unsigned char *module = code->data;
    for (Barcode::Sign &row : rows)
        for (int column = 0; column < code->width; ++column)
            row.modules += *module++ & 1 ? '1' : '0';
    return rows;
}
