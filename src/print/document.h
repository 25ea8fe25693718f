// What a form came to: pages of areas of elements, all held by value and measured in dots. A form's area is
// filled with elements, each with the style that is in force, and put on a page; what does not fit there is
// for the next one.
//
//     elements.push_back({QRect(0, 0, 400, 100), page.style, ShapeElement{.filled = true}});
//     rest = document.AddArea(page, document.CreateArea(page, std::move(elements)));
//
// An area stands in the document's margins, an element in its area.
#pragma once

#include "database/context.h"
#include "print/barcode.h"
#include "print/canvas.h"
#include "print/metadata.h"
#include "print/page.h"
#include "print/printersetup.h"

#include <QRect>
#include <optional>
#include <span>
#include <variant>
#include <vector>

struct LineElement {
    enum Kind { Falling, Rising, Across, Down } kind = Falling; // the last two span the area
};

struct ShapeElement {
    enum Form { Rect, RoundRect, Oval } form = Rect;
    bool filled = false;
    QSize corner = {};
};

struct BandElement {}; // filled from the top of the area to its bottom

struct PictureElement {
    QString bildname; // as GetPictureViaCache knows it
    QRect source;     // the part that is shown
    QImage pic = {};  // instead of a name
};

struct TextElement {
    cQJDrawText text;
};

struct BarcodeElement { // as high as its box
    Barcode code;
    int moduleWidth = 1; // a square one fills the height instead
};

struct cQJPrintElement {
    QRect box;
    cQJDrawStyle style;
    std::variant<LineElement, ShapeElement, BandElement, PictureElement, TextElement, BarcodeElement> content;
};

struct cQJPrintArea {
    AreaType area = AreaType::None;
    int areaLeft = 0, areatop = 0, areaWidth = 0, areaHeight = 0;
    bool areaAutoSize = false; // as high as what is in it
    int userMindestHoehe = 0;
    std::vector<cQJPrintElement> cmd;

    int absolutMindestHoehe() const;
    int areaAusgabeHoehe() const; // on its page
    void setAusgabeHoehe(int height) { m_ausgabeHoehe = height; }
    bool HatUeberhang() const { return areaAutoSize && areaAusgabeHoehe() < areaHeight; }
    int GetMinHoehe(int available) const; // what it still needs

private:
    int m_ausgabeHoehe = 0;
};

struct cQJPrintSeite {
    int seitennr = 1;
    PageRotation pageRotateDir = PageRotation::None;
    std::vector<cQJPrintArea> areas;
};

class cQJPrintDokument {
public:
    explicit cQJPrintDokument(cPrinterSetup setup, iQueryContext context = iQueryContext())
        : pSetup(std::move(setup)),
          queryContext(std::move(context))
    {
    }

    cPrinterSetup pSetup;
    iQueryContext queryContext; // for pictures
    cQJMetaData metaData;
    std::vector<cQJPrintSeite> seiten;
    int exemplaranzahl = 1;
    bool showLayout = false; // shows margins and areas
    int rasterMM = 0;        // and a grid; 0 is none

    cQJPrintArea CreateArea(const cQJPage &page, std::vector<cQJPrintElement> elements) const;
    // On the page of that number. The answer is what did not fit its height, for the next page.
    std::optional<cQJPrintArea> AddArea(const cQJPage &page, cQJPrintArea area);

    Resolution resolution() const { return {double(pSetup.horizontalRes)}; }

    void ZeichneSeiteInto(const cQJPrintSeite &seite, cQJGraphics &canvas) const;

    // Each copy of each document begins on a sheet of its own. False when the device failed.
    static bool PrintDokumente(cQJGraphics &canvas, std::span<const cQJPrintDokument> documents,
                               int kopien = 1);
};
