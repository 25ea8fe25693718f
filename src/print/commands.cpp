#include "print/commands.h"

#include "core/numbers.h"

#include <algorithm>

const QList<PrintCommand> &printCommands()
{
    using enum PrintCommand::Kind;
    using Style = const cQJDrawStyle &;
    static const QList<PrintCommand> commands = {
        {2000, Area, u"BEGIN_DOCUMENT"_s, u"#BeginDocument"_s},
        {2001, Area, u"BEGIN_PAGE"_s, u"#BeginPage"_s},
        {2010, Area, u"BEGIN_BACKGROUND"_s, u"#BeginBackground"_s},
        {2011, Area, u"BEGIN_HEADER"_s, u"#BeginHeader"_s},
        {2012, Area, u"BEGIN_FOOTER"_s, u"#BeginFooter"_s},
        {2020, Area, u"BEGIN_GRAPHICSTEXT"_s, u"#BeginGraphicsText"_s},
        {2022, Area, u"BEGIN_TABLEHEADER"_s, u"#BeginTableHeader"_s},
        {2023, Area, u"BEGIN_TABLEROW"_s, u"#BeginTableRow"_s},
        {2024, Area, u"BEGIN_TABLEBREAK"_s, u"#BeginTableBreak"_s},
        {2025, Area, u"BEGIN_TABLEFOOTER"_s, u"#BeginTableFooter"_s},

        {2114, Setting, u"SET_EXEMPLARE"_s, u"SetExemplare(anzahl as number = 1)"_s},
        {2117, Setting, u"SET_DOCUMENTSIZE"_s, u"SetDocumentSize(width as number, height as number)"_s},
        {2116, Setting, u"SET_RENDERINGHINTS"_s, u"SetRenderingHints(key as text[, parameter as text])"_s,
         nullptr, true},
        {2118, Setting, u"SET_DOCUMENTDATA"_s, u"SetDocumentData(key as text, parameter as text)"_s},
        {2100, Setting, u"SET_DOCUMENT"_s,
         u"SetDocument(left as number, top as number, right as number, bottom as number[, colorDepth as "
         "number = 1])"_s},
        {2101, Setting, u"SET_AREA"_s, u"SetArea(height as number[, autoSize as boolean = FALSE])"_s},
        {2115, Setting, u"SET_AREAMIN"_s, u"SetAreaMin(height as number)"_s},

        {2102, Setting, u"SET_TEXTFONT"_s, u"SetTextFont(name as text[, pdffontname as text])"_s,
         [](Style s) { return s.textFont + u" PDF: "_s + s.textFontPDF; }},
        {2103, Setting, u"SET_TEXTSIZE"_s, u"SetTextSize(size as number)"_s,
         [](Style s) { return QString::number(s.textSize); }},
        {2104, Setting, u"SET_TEXTCOLOR"_s, u"SetTextColor(color as color)"_s,
         [](Style s) { return s.textColor.name(); }},
        {2105, Setting, u"SET_TEXTBOLD"_s, u"SetTextBold(bold as boolean)"_s,
         [](Style s) { return mBoolean::ConvertBoolToString(s.textBold); }},
        {2106, Setting, u"SET_TEXTITALIC"_s, u"SetTextItalic(italic as boolean)"_s,
         [](Style s) { return mBoolean::ConvertBoolToString(s.textItalic); }},
        {2107, Setting, u"SET_TEXTUNDERLINE"_s, u"SetTextUnderline(underline as boolean)"_s,
         [](Style s) { return mBoolean::ConvertBoolToString(s.textUnderline); }},
        {2108, Setting, u"SET_TEXTALIGNMENT"_s, u"SetTextAlignment(align as number)"_s,
         [](Style s) { return QString::number(s.textAlignment); }},
        {2113, Setting, u"SET_TEXTLINESPACING"_s, u"SetTextLineSpacing(factor as number)"_s,
         [](Style s) { return QString::number(s.textLineSpacing); }},
        {2109, Setting, u"SET_LINEWIDTH"_s, u"SetLineWidth(width as number)"_s,
         [](Style s) { return QString::number(s.lineWitdh); }},
        {2110, Setting, u"SET_LINECOLOR"_s, u"SetLineColor(color as color)"_s,
         [](Style s) { return s.lineColor.name(); }},
        {2111, Setting, u"SET_FILLCOLOR"_s, u"SetFillColor(color as color)"_s,
         [](Style s) { return s.fillColor.name(); }},
        {2112, Setting, u"SET_CURRENTTABLE"_s, u"SetCurrentTable(name as text)"_s},

        {2200, Drawing, u"DRAW_TEXT"_s,
         u"DrawText(text as text, left as number, top as number, width as number, height as number[, "
         "alignment as number])"_s},
        {2213, Drawing, u"DRAW_TEXT_STYLED"_s,
         u"DrawStyledText(text as text, left as number, top as number, width as number, height as number[, "
         "alignment as number])"_s},
        {2211, Drawing, u"DRAW_TEXT_MONOSPACE"_s,
         u"DrawTextMonospace(text as text, left as number, top as number, width as number, height as "
         "number, charWidth as integer[, alignment as number = 1])"_s},
        {2201, Drawing, u"DRAW_LINE"_s,
         u"DrawLine(x1 as number, y1 as number, x2 as number, y2 as number)"_s},
        {2202, Drawing, u"DRAW_VERTICALLINE"_s, u"DrawVerticalLine(x)"_s},
        {2210, Drawing, u"DRAW_HORIZONTALLINE"_s, u"DrawHorizontalLine(y)"_s},
        {2203, Drawing, u"DRAW_PICTURE"_s,
         u"DrawPicture(name as text, left as number, top as number[, destWidth as number = -1, destHeight "
         "as number = -1])"_s},
        {2204, Drawing, u"DRAW_RECT"_s,
         u"DrawRect(left as number, top as number, width as number, height as number)"_s},
        {2205, Drawing, u"DRAW_ROUNDRECT"_s,
         u"DrawRoundRect(left as number, top as number, width as number, height as number, arcWidth as "
         "number, arcHeight as number)"_s},
        {2206, Drawing, u"DRAW_OVAL"_s,
         u"DrawOval(left as number, top as number, width as number, height as number)"_s},
        {2207, Drawing, u"FILL_RECT"_s,
         u"FillRect(left as number, top as number, width as number, height as number)"_s},
        {2208, Drawing, u"FILL_ROUNDRECT"_s,
         u"FillRoundRect(left as number, top as number, width as number, height as number, arcWidth as "
         "number, arcHeight as number)"_s},
        {2209, Drawing, u"FILL_OVAL"_s,
         u"FillOval(left as number, top as number, width as number, height as number)"_s},
        {2220, Setting, u"FILL_AREA"_s, u"FillAreaVertical(left as number, right as number)"_s},
        {2212, Setting, u"DRAW_BARCODE"_s,
         u"DrawBarcode(value as text, code as number, left as number, top as number, xres as number, "
         "height as number,[textAusgabe as boolean = true])"_s},

        {2300, Flow, u"PAGEBREAK"_s,
         u"PageBreak([condition as boolean = true, beforeArea as boolean = false])"_s},
        {2302, Flow, u"EXITTABLE"_s, u"ExitTable([condition as boolean = true])"_s},
    };
    return commands;
}

QString CmdName(int id)
{
    const auto found = std::ranges::find(printCommands(), id, &PrintCommand::id);
    return found == printCommands().end() ? u"CMD unbekannt"_s : u"CMD_"_s + found->name;
}
