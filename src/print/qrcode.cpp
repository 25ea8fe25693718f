#include "print/barcodekinds.h"

#include <memory>
#include <qrencode.h>

using QrInput = std::unique_ptr<QRinput, decltype(&QRinput_free)>;
using QrCode = std::unique_ptr<QRcode, decltype(&QRcode_free)>;

// Umlauts need a mark of their character set: readers guess it otherwise, and some take them for Chinese.
static QrCode encoded(const QByteArray &text, bool isAscii)
{
    constexpr unsigned utf8 = 26;
    if (isAscii)
        return {QRcode_encodeString(text, 0, QR_ECLEVEL_L, QR_MODE_8, true), QRcode_free};
    const QrInput input(QRinput_new2(0, QR_ECLEVEL_L), QRinput_free);
    const auto *bytes = reinterpret_cast<const unsigned char *>(text.data());
    const bool isTaken = input && QRinput_appendECIheader(input.get(), utf8) == 0 &&
                         QRinput_append(input.get(), QR_MODE_8, int(text.size()), bytes) == 0;
    return {isTaken ? QRcode_encodeInput(input.get()) : nullptr, QRcode_free};
}

BarcodeSigns qrCodeSigns(const QString &text)
{
    if (text.isEmpty())
        return BarcodeSigns(std::in_place);
    if (text.contains(QChar::Null)) // would end it
        return {};
    const QByteArray utf8 = text.toUtf8();
    const QrCode code = encoded(utf8, utf8.size() == text.size());
    if (!code) // too long
        return {};
    QList<Barcode::Sign> rows(code->width);
    const unsigned char *module = code->data;
    for (Barcode::Sign &row : rows)
        for (int column = 0; column < code->width; ++column)
            row.modules += *module++ & 1 ? '1' : '0';
    return rows;
}
