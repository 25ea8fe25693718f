// The page and the area that a form is building just now. Lengths are in dots.
#pragma once

#include "print/textlayout.h"

struct cQJDrawStyle : TextStyle {
    QColor lineColor = Qt::black;
    int lineWitdh = 1; // in tenths of a millimetre
    QColor fillColor = Qt::black;

    bool operator==(const cQJDrawStyle &) const = default;
};

// The parts of a form, as its language numbers them.
enum class AreaType {
    None = 0,
    Document = 2000,
    Page = 2001,
    Background = 2010,
    Header = 2011,
    Footer = 2012,
    GraphicsText = 2020,
    TableHeader = 2022,
    TableRow = 2023,
    TableBreak = 2024,
    TableFooter = 2025,
};
QString AreaName(AreaType area);
QColor AreaColor(AreaType area); // in which its outline is shown

enum class PageRotation { None, CounterClockwise, Clockwise }; // by a quarter

struct cQJPage {
    int pageNumber = 0;
    int layoutWidth = 0, layoutHeight = 0;           // within the margins
    PageRotation pageRotateDir = PageRotation::None; // of the pages that follow
    int currentHeight = 0;                           // where the next area begins

    void BeginArea(AreaType kind); // what follows is as at first, but for the least height
    AreaType area = AreaType::None;
    int areaTop = 0;
    int areaHeight = 0;                                  // as the form says
    int areaCurrentHeight = 0;                           // down to its lowest element
    bool areaAutoSize = false;                           // it is as high as its elements
    cQJDrawStyle style;                                  // in force
    bool pageBreak = false, pageBreakBeforeArea = false; // was asked for

    void SetRenderingHints(const QString &hint);

    // The least height that the form asks for the area; refused when the area is not higher.
    int userMindestHoehe() const { return m_userMindestHoehe; }
    bool setUserMindestHoehe(int height);

    int GetMinHoehe(int available) const; // what the area takes of it
    int areaAusgabeHoehe() const;         // what it takes on this page
    void setAusgabeHoehe(int height) { m_ausgabeHoehe = height; }

private:
    int m_userMindestHoehe = 0;
    int m_ausgabeHoehe = 0;
};
