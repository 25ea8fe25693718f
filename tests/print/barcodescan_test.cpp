#include "print/barcode.h"
#include "print/canvas.h"
#include "print/payment.h"

#include "support/run.h"

#include <QPdfWriter>
#include <QTemporaryDir>

// What an independent program reads from a page with all kinds of codes.

namespace {

struct Printed {
    int code;
    QString text, read;
};

QString allCharacters()
{
    QString all;
    for (char16_t character = u' '; character <= u'~'; ++character)
        all += character;
    return all;
}

const QString payment = cQJBezahlCode::CreateGiroCode(u"Ada Müller"_s, u"DE75512108001245126199"_s,
                                                      u"SOGEDEFFXXX"_s, 95.5, {}, u"Reise 17"_s, {}, {});

const Printed printedCodes[] = {
    {cQJBarcode::EAN13, u"590123412345"_s, u"5901234123457"_s},
    {cQJBarcode::EAN13, u"0671860013624"_s, u"0671860013624"_s},
    {cQJBarcode::EAN8, u"9638507"_s, u"96385074"_s},
    {cQJBarcode::ISBN, u"3-16-148410-X"_s, u"9783161484100"_s},
    {cQJBarcode::ISSN, u"0317-8471"_s, u"9770317847001"_s},
    {cQJBarcode::CODE39, u"0123456789ABCDEFGHIJKLM"_s, u"0123456789ABCDEFGHIJKLM"_s},
    {cQJBarcode::CODE39, u"NOPQRSTUVWXYZ-. $/+%a"_s, u"NOPQRSTUVWXYZ-. $/+%+A"_s},
    {cQJBarcode::CODE128a, u"REISE [17]"_s, u"REISE [17]"_s},
    {cQJBarcode::CODE128b, allCharacters().first(48), allCharacters().first(48)},
    {cQJBarcode::CODE128b, allCharacters().sliced(48), allCharacters().sliced(48)},
    {cQJBarcode::QRCode, payment, payment},
    {cQJBarcode::QRCode, u"Łódź"_s, u"Łódź"_s},
};

const QSize codePage(4000, 4400);

void drawCodes(cQJGraphics &canvas)
{
    ErrorList errors;
    int top = 50;
    for (const auto &[code, text, read] : printedCodes) {
        cQJBarcode::Drawcode(canvas, cQJBarcode::Create(code, text, errors), QPointF(100, top), 4, 250,
                             Qt::black);
        top += 350;
    }
    EXPECT_TRUE(errors.isEmpty());
}

void expectReadable(const QString &picture)
{
    const QString found = outputOf(u"zbarimg"_s, {u"--nodbus"_s, u"--quiet"_s, picture});
    for (const auto &[code, text, read] : printedCodes)
        EXPECT_TRUE(found.contains(read)) << qPrintable(read) << " is not in\n" << qPrintable(found);
}

} // namespace

TEST(BarcodeScan, ReadsThePicture)
{
    const QTemporaryDir folder;
    QImage picture(codePage / 2, QImage::Format_RGB32);
    picture.fill(Qt::white);
    {
        cQJGraphics canvas(picture, 0.5);
        drawCodes(canvas);
    }
    ASSERT_TRUE(picture.save(folder.filePath(u"codes.png"_s)));
    expectReadable(folder.filePath(u"codes.png"_s));
}

TEST(BarcodeScan, ReadsThePdf)
{
    const QTemporaryDir folder;
    const QString file = folder.filePath(u"codes"_s);
    {
        QPdfWriter writer(file);
        cQJGraphics canvas(writer);
        ASSERT_TRUE(canvas.NextPage(codePage, Resolution{600}));
        drawCodes(canvas);
    }
    outputOf(u"pdftoppm"_s, {u"-r"_s, u"300"_s, u"-gray"_s, u"-singlefile"_s, file, file});
    expectReadable(file + u".pgm"_s);
}
