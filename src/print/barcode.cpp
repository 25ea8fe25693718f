#include "print/barcodekinds.h"
#include "script/zbscript.h"

namespace {

struct BarcodeKind {
    int code;
    QString name;
    BarcodeSigns (*signs)(const QString &text) = nullptr; // none: forms may name it, but it draws nothing
    QString (*prepared)(const QString &text) = nullptr;
};

// The first ones are constants for forms.
const BarcodeKind barcodeKinds[] = {
    {cQJBarcode::CODE39, u"CODE39"_s, code39Signs},
    {cQJBarcode::EAN8, u"EAN8"_s, ean8Signs},
    {cQJBarcode::EAN13, u"EAN13"_s, ean13Signs, eanDigits},
    {cQJBarcode::ISBN, u"ISBN"_s, ean13Signs, isbnDigits},
    {cQJBarcode::ISSN, u"ISSN"_s, ean13Signs, issnDigits},
    {cQJBarcode::CODE128a, u"CODE128a"_s, code128aSigns},
    {cQJBarcode::CODE128b, u"CODE128b"_s, code128bSigns},
    {cQJBarcode::QRCode, u"QRCode"_s, qrCodeSigns},
    {2, u"UPCA"_s},
    {3, u"IAN"_s},
    {4, u"JAN"_s},
    {6, u"CODE2_5"_s},
    {7, u"CODEBAR"_s},
    {12, u"CODE128c"_s},
};

const BarcodeKind &barcodeKind(int code)
{
    static const BarcodeKind unknown{-1, u"unbekannt"_s};
    const auto kind = std::ranges::find(barcodeKinds, code, &BarcodeKind::code);
    return kind == std::end(barcodeKinds) ? unknown : *kind;
}

} // namespace

Barcode cQJBarcode::Create(int code, const QString &text, ErrorList &errors, bool textAusgabe)
{
    const BarcodeKind &kind = barcodeKind(code);
    if (!kind.signs)
        return {};
    const QString prepared = kind.prepared ? kind.prepared(text) : text;
    const BarcodeSigns signs = kind.signs(prepared);
    if (!signs) {
        fail(errors, u"Der Text  %1 kann nicht als %2 ausgegeben werden."_s.arg(prepared, kind.name));
        return {};
    }
    Barcode result{*signs, code == QRCode};
    if (!textAusgabe)
        for (Barcode::Sign &sign : result.signs)
            sign.caption.clear();
    return result;
}

QString cQJBarcode::CodeName(int code)
{
    return barcodeKind(code).name;
}

void cQJBarcode::DefineConstant(cZBScript &script)
{
    for (const BarcodeKind &kind : barcodeKinds)
        if (kind.signs)
            script.ep.DefineConstant(u"BARCODE_"_s + kind.name, kind.code);
}
