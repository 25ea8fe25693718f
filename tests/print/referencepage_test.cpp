#include "print/document.h"

#include "support/run.h"

#include <QPdfWriter>
#include <QTemporaryDir>
#include <gmock/gmock.h>

// A page of all elements, on the screen and in a PDF.

namespace {

class ReferencePage {
public:
    ReferencePage()
    {
        page.pageNumber = 1;
        page.area = AreaType::GraphicsText;
        page.layoutWidth = document.randBox().width();
        page.layoutHeight = document.randBox().height();
        text(0, 0, 170, u"Reisebericht 2024-0017 – Zürich, Łódź"_s, {.textSize = 16, .textBold = true});
        cQJDrawStyle blue, pale, thick;
        blue.fillColor = QColor(0x1f4e79);
        pale.fillColor = QColor(0xe8eef5);
        thick.lineWitdh = 10;
        add(0, 9, 170, .5, ShapeElement{ShapeElement::Rect, true}, blue);
        const QString lines =
            u"Fahrt nach Wil und zurück mit der Bahn, Übernachtung im Hotel am See. "_s.repeated(5);
        text(0, 12, 60, lines, {.textSize = 9});
        text(65, 12, 50, lines, {.textSize = 7, .textItalic = true, .textAlignment = TextStyle::Centre});
        text(120, 12, 50, lines, {.textFont = u"Times New Roman"_s, .textAlignment = TextStyle::Right});
        add(0, 60, 170, 7, ShapeElement{ShapeElement::Rect, true}, pale);
        text(0, 61, 90, u"Auszahlung, Seite 1 von PAGE_COUNT"_s, {.textUnderline = true});
        text(120, 61, 50, u"1'234.50"_s, {.textBold = true, .textAlignment = TextStyle::Right});
        add(0, 70, 1, 1, LineElement{LineElement::Across});
        add(0, 75, 30, 20, ShapeElement{});
        add(35, 75, 30, 20, ShapeElement{ShapeElement::RoundRect, false, {80, 80}}, thick);
        add(70, 75, 30, 20, ShapeElement{ShapeElement::Oval});
        add(105, 75, 30, 20, ShapeElement{ShapeElement::Oval, true}, blue);
        add(140, 75, 30, 20, LineElement{LineElement::Rising}, thick);
        add(0, 100, 40, 30, PictureElement{{}, {}, gradient()});
        ErrorList errors;
        add(50, 100, 1, 20,
            BarcodeElement{cQJBarcode::Create(cQJBarcode::EAN13, u"590123412345"_s, errors), 4});
        add(120, 100, 1, 30, BarcodeElement{cQJBarcode::Create(cQJBarcode::QRCode, lines.first(60), errors)});
        page.areaHeight = page.layoutHeight;
        document.AddArea(page, document.CreateArea(page, elements));
    }

    cQJPrintDokument document{paper()};

private:
    static cPrinterSetup paper()
    {
        cPrinterSetup setup{PrinterSetup()};
        setup.Init(300);
        setup.links_cmm = 200;
        setup.oben_cmm = setup.rechts_cmm = setup.unten_cmm = 150;
        return setup;
    }
    static QImage gradient()
    {
        QImage picture(200, 150, QImage::Format_RGB32);
        for (int y = 0; y < picture.height(); ++y)
            for (int x = 0; x < picture.width(); ++x)
                picture.setPixelColor(x, y, QColor(x, y, 128));
        return picture;
    }
    int dots(double mm) const { return int(document.resolution().CmmToPixel(mm * 10)); }
    template <typename Element>
    void add(double x, double y, double width, double height, Element element, const cQJDrawStyle &style = {})
    {
        elements.push_back({QRect(dots(x), dots(y), dots(width), dots(height)), style, std::move(element)});
    }
    void text(double x, double y, double width, const QString &text, const TextStyle &style)
    {
        TextElement element;
        element.text.SplitLines(text, dots(width), style, document.resolution());
        add(x, y, width, 100, element);
    }

    cQJPage page;
    std::vector<cQJPrintElement> elements;
};

// The dots of a picture that are dark and have nothing dark near them in the other.
int missingDots(const QImage &picture, const QImage &other)
{
    const QRect whole = picture.rect() & other.rect();
    const auto isNearDark = [&](QPoint place) {
        constexpr int near = 2;
        for (int y = -near; y <= near; ++y)
            for (int x = -near; x <= near; ++x)
                if (const QPoint there = place + QPoint(x, y);
                    whole.contains(there) && qGray(other.pixel(there)) < 192)
                    return true;
        return false;
    };
    int missing = 0;
    for (int y = 0; y < whole.height(); ++y)
        for (int x = 0; x < whole.width(); ++x)
            missing += qGray(picture.pixel(x, y)) < 128 && !isNearDark({x, y});
    return missing;
}

} // namespace

TEST(ReferencePages, LookTheSameOnTheScreenAndInAPdf)
{
    const QTemporaryDir folder;
    const QString pdf = folder.filePath(u"page.pdf"_s), picture = folder.filePath(u"page"_s);
    const ReferencePage reference;
    for (const PageRotation direction : {PageRotation::None, PageRotation::Clockwise}) {
        cQJPrintDokument document = reference.document;
        document.seiten[0].pageRotateDir = direction;
        {
            QPdfWriter writer(pdf);
            cQJGraphics canvas(writer);
            ASSERT_TRUE(cQJPrintDokument::PrintDokumente(canvas, {&document, 1}));
        }
        outputOf(u"pdftoppm"_s, {u"-r"_s, u"150"_s, u"-png"_s, u"-singlefile"_s, pdf, picture});
        const QImage printed(picture + u".png"_s), shown = document.picture(document.seiten[0], 0.5);
        EXPECT_EQ(missingDots(printed, shown), 0);
        EXPECT_EQ(missingDots(shown, printed), 0);
    }
    const QString text = outputOf(u"pdftotext"_s, {u"-layout"_s, pdf, u"-"_s});
    EXPECT_TRUE(text.contains(u"Seite 1 von 1")) << qPrintable(text);
}
