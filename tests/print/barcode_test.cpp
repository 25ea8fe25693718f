#include "print/barcode.h"
#include "script/zbscript.h"

#include <gtest/gtest.h>

namespace {

QString captionsOf(const Barcode &code)
{
    QString all;
    for (const Barcode::Sign &sign : code.signs)
        all += sign.caption;
    return all;
}

int modulesOf(const Barcode &code)
{
    int all = 0;
    for (const Barcode::Sign &sign : code.signs)
        all += int(sign.modules.size());
    return all;
}

} // namespace

TEST(Barcode, ShowsWhatItHolds)
{
    const struct {
        int code;
        QString text, captions;
        int modules;
    } cases[] = {
        {cQJBarcode::EAN13, u"590123412345"_s, u"5901234123457"_s, 9 + 95},
        {cQJBarcode::EAN13, u"5901-2341-2345-7"_s, u"5901234123457"_s, 9 + 95},
        {cQJBarcode::EAN13, u"59012341234571"_s, u"5901234123457"_s, 9 + 95},
        {cQJBarcode::EAN8, u"9638507"_s, u"96385074"_s, 67},
        {cQJBarcode::EAN8, u"1234567"_s, u"12345670"_s, 67},
        {cQJBarcode::ISBN, u"3-16-148410-X"_s, u"9783161484100"_s, 9 + 95},
        {cQJBarcode::ISBN, u"978-3-16-148410-0"_s, u"9783161484100"_s, 9 + 95},
        {cQJBarcode::ISSN, u"0317-8471"_s, u"9770317847001"_s, 9 + 95},
        {cQJBarcode::CODE39, u"A*B"_s, u"AB"_s, 4 * 13},
        {cQJBarcode::CODE39, u"a!=\t$5"_s, u"+A/A%H$I$5"_s, 12 * 13},
        {cQJBarcode::CODE128b, u"ABC"_s, u"ABC"_s, 68},
        {cQJBarcode::CODE128b, {}, {}, 35},
        {cQJBarcode::QRCode, QString(17, u'a'), {}, 21 * 21},
        {cQJBarcode::QRCode, QString(41, u'1'), {}, 21 * 21},
        {cQJBarcode::QRCode, QString(41, u'a'), {}, 29 * 29},
        {cQJBarcode::QRCode, {}, {}, 0},
        {12, u"12"_s, {}, 0}, // forms may name it
    };
    for (const auto &[code, text, captions, modules] : cases) {
        ErrorList errors;
        const Barcode barcode = cQJBarcode::Create(code, text, errors);
        EXPECT_EQ(captionsOf(barcode), captions);
        EXPECT_EQ(modulesOf(barcode), modules) << text.toStdString();
        EXPECT_TRUE(errors.isEmpty());
        EXPECT_EQ(captionsOf(cQJBarcode::Create(code, text, errors, false)), QString());
    }
}

TEST(Barcode, NeverLeavesSomethingOut)
{
    const struct {
        int code;
        QString text, said;
    } cases[] = {
        {cQJBarcode::EAN13, u"12345"_s, u"Der Text  12345 kann nicht als EAN13 ausgegeben werden."_s},
        {cQJBarcode::EAN13, u"٥٩٠١٢٣٤١٢٣٤٥"_s, {}},
        {cQJBarcode::EAN8, u"9638-5074"_s, {}},
        {cQJBarcode::ISBN, u"31-6148410"_s, u"Der Text  316148410 kann nicht als ISBN ausgegeben werden."_s},
        {cQJBarcode::CODE39, u"Zürich"_s, u"Der Text  Zürich kann nicht als CODE39 ausgegeben werden."_s},
        {cQJBarcode::CODE128a, u"ABc"_s, {}},
        {cQJBarcode::CODE128b, u"10 €"_s, {}},
        {cQJBarcode::CODE128b, u"a\tb"_s, {}},
        {cQJBarcode::QRCode, QString(3000, u'a'), {}},
        {cQJBarcode::QRCode, QString(2000, u'ä'), {}},
        {cQJBarcode::QRCode, QString(2, QChar::Null), {}},
    };
    for (const auto &[code, text, said] : cases) {
        ErrorList errors;
        EXPECT_TRUE(cQJBarcode::Create(code, text, errors).signs.isEmpty());
        ASSERT_EQ(errors.size(), 1) << text.toStdString();
        if (!said.isEmpty()) {
            EXPECT_EQ(errors[0].msg, said);
        }
    }
}

TEST(Barcode, HasNamesForForms)
{
    cZBScript script;
    cQJBarcode::DefineConstant(script);
    EXPECT_EQ(script.ep.Calculate(u"BARCODE_QRCode * 100 + BARCODE_CODE128a"_s).number(), 1311);
    EXPECT_EQ(script.ep.GetListConstants().filter(u"BARCODE_"_s).size(), 8);
    EXPECT_EQ(cQJBarcode::CodeName(12), u"CODE128c"_s);
    EXPECT_EQ(cQJBarcode::CodeName(14), u"unbekannt"_s);
}

TEST(Barcode, NumbersTellTheCountry)
{
    EXPECT_EQ(cQJBarcode::countryCodes(u"07"_s), u"US / CANADA"_s);
    EXPECT_EQ(cQJBarcode::countryCodes(u"46"_s), u"RUSSIAN FEDERATION"_s);
    EXPECT_EQ(cQJBarcode::countryCodes(u"469"_s), u"RUSSIA"_s);
    EXPECT_EQ(cQJBarcode::countryCodes(u"76"_s), u"SWITZERLAND"_s);
    for (const QString &unknown : {u""_s, u"7"_s, u"14"_s, u"470"_s})
        EXPECT_EQ(cQJBarcode::countryCodes(unknown), QString());
}
