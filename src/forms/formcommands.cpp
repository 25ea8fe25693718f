#include "forms/formcommands.h"

#include "forms/zbscriptformular.h"
#include "print/commands.h"
#include "print/picturecache.h"
#include "print/richtext.h"

#include <QRegularExpression>
#include <algorithm>
#include <map>

namespace {

using Form = cZBScriptFormular;
using A = const Arguments &;
using enum AreaType;
using Areas = std::initializer_list<AreaType>;

[[noreturn]] void fail(const QString &reason)
{
    throw ScriptError{u"Runtime error: "_s + reason};
}

template <typename Number>
Number inRange(Number value, Number lowest, Number highest, const QString &reason)
{
    if (value < lowest || value > highest)
        fail(reason);
    return value;
}

int alignment(A a, int index)
{
    return inRange(a.whole(index), 1, 3, u"TextAlignment is not valid (1, 2 and 3 are supported)!"_s);
}

bool isIn(const Form &form, Areas areas)
{
    return std::ranges::find(areas, form.page.area) != areas.end();
}

void requireArea(const Form &form, const QString &command, Areas areas)
{
    if (!isIn(form, areas))
        fail(u"'%1' may not be called in this area!"_s.arg(command));
}

// The document, its pages and areas

void setDocument(Form &form, A a)
{
    if (std::exchange(form.isDocumentSet, true))
        fail(u"'SetDocument' was already called!"_s);
    const auto margin = [a](int side) { return qBound(0, a.whole(side), 10'000); };
    cPrinterSetup &paper = form.document.pSetup;
    paper.links_cmm = margin(0);
    paper.oben_cmm = margin(1);
    paper.rechts_cmm = margin(2);
    paper.unten_cmm = margin(3);
    cQJPage &page = form.page;
    page.layoutWidth = form.document.randBox().width();
    page.layoutHeight = form.document.randBox().height();
    form.ep.SetConstant(u"PAGE_WIDTH"_s, form.cmm(page.layoutWidth));
    form.ep.SetConstant(u"PAGE_HEIGHT"_s, form.cmm(page.layoutHeight));
}

void setArea(Form &form, A a)
{
    requireArea(form, u"SetArea"_s,
                {Header, Footer, GraphicsText, TableHeader, TableRow, TableBreak, TableFooter});
    if (form.areaSetBy)
        fail(u"'SetArea' was already called!"_s);
    if (a.count() > 1 && !isIn(form, {GraphicsText, TableRow, TableFooter}))
        fail(u"This area cannot be autoSized!"_s);
    form.areaSetBy = form.command;
    form.page.areaHeight = form.dots(a.number(0));
    form.page.areaAutoSize = a.count() > 1 && a.boolean(1);
}

void setAreaMin(Form &form, A a)
{
    if (!form.page.setUserMindestHoehe(form.dots(a.number(0))))
        fail(u"SetAreaMin is greater or equal  SetArea!"_s);
}

void setCurrentTable(Form &form, A a)
{
    requireArea(form, u"SetCurrentTable"_s, {TableHeader});
    if (form.place.table) // its header stands on each page
        return;
    form.place.table = form.data.Table(a.text(0));
    if (!form.place.table && !form.ep.anyName)
        fail(u"Table '%1' does not exist!"_s.arg(a.text(0)));
}

bool condition(A a)
{
    return a.count() == 0 || a.boolean(0);
}

void pageBreak(Form &form, A a)
{
    requireArea(form, u"PageBreak"_s, {GraphicsText, TableRow});
    if (condition(a)) {
        form.page.pageBreak = true;
        form.page.pageBreakBeforeArea = a.count() > 1 && a.boolean(1);
    }
}

void exitTable(Form &form, A a)
{
    requireArea(form, u"ExitTable"_s, {TableHeader, TableRow, TableBreak, TableFooter});
    if (condition(a)) {
        form.exitTable = true;
        form.Exit();
    }
}

// Elements

// Boxes that touch in the script touch on paper.
QRect box(const Form &form, A a, int first = 0)
{
    const auto dots = [&](int index, int size) {
        const int start = form.dots(a.number(index));
        return std::pair(start, form.dots(a.number(index) + a.number(size)) - start);
    };
    const auto [x, width] = dots(first, first + 2);
    const auto [y, height] = dots(first + 1, first + 3);
    return QRect(x, y, width, height);
}

// The area reaches down to it.
void add(Form &form, cQJPrintElement element)
{
    form.ep.effort += 1000; // so that a loop does not fill the memory
    form.SetTempHeight(element.box.y() + element.box.height());
    form.elements.push_back(std::move(element));
}

template <ShapeElement::Form kind, bool filled>
void shape(Form &form, A a)
{
    ShapeElement shape{kind, filled};
    if (kind == ShapeElement::RoundRect)
        shape.corner = QSize(form.dots(a.number(4)), form.dots(a.number(5)));
    add(form, {box(form, a), form.page.style, shape});
}

void drawLine(Form &form, A a)
{
    form.DocumentAdjusted();
    const QPoint from(form.dots(a.number(0)), form.dots(a.number(1)));
    const QPoint to(form.dots(a.number(2)), form.dots(a.number(3)));
    const QPoint corner(qMin(from.x(), to.x()), qMin(from.y(), to.y()));
    const QPoint end(qMax(from.x(), to.x()), qMax(from.y(), to.y()));
    const bool isFalling = from == corner || to == corner;
    add(form, {QRect(corner, end), form.page.style,
               LineElement{isFalling ? LineElement::Falling : LineElement::Rising}});
}

void drawHorizontalLine(Form &form, A a)
{
    form.DocumentAdjusted();
    add(form, {QRect(0, form.dots(a.number(0)), form.page.layoutWidth, 0), form.page.style,
               LineElement{LineElement::Across}});
}

// These two are as high as the area.
void drawVerticalLine(Form &form, A a)
{
    form.DocumentAdjusted();
    add(form, {QRect(form.dots(a.number(0)), 0, 1, 0), form.page.style, LineElement{LineElement::Down}});
}

void fillAreaVertical(Form &form, A a)
{
    const int left = form.dots(a.number(0)), right = form.dots(a.number(1));
    add(form, {QRect(left, 0, right + 1 - left, 0), form.page.style, BandElement()});
}

void hintAtHidden(Form &form, const QString &text)
{
    form.hint(u"Der Text \"%1\" passt nicht in seinen Platz."_s.arg(text));
}

cQJDrawStyle styleOfText(const Form &form, A a)
{
    cQJDrawStyle style = form.page.style;
    if (a.count() > 5)
        style.textAlignment = alignment(a, 5);
    return style;
}

void drawText(Form &form, A a)
{
    form.DocumentAdjusted();
    const QRect room = box(form, a, 1);
    if (a.text(0).isEmpty())
        return;
    if (room.width() < 1 || room.height() < 1)
        return hintAtHidden(form, a.text(0));
    form.countText(a.text(0));
    cQJDrawText text;
    if (!text.SplitLines(a.text(0), room.width(), styleOfText(form, a), form.document.resolution(),
                         form.page.areaAutoSize ? 0 : room.height()))
        hintAtHidden(form, a.text(0));
    add(form,
        {QRect(room.x(), room.y(), room.width(), text.preferedHoehe()), form.page.style, TextElement{text}});
}

// It is always drawn whole.
void drawStyledText(Form &form, A a)
{
    form.DocumentAdjusted();
    const QRect room = box(form, a, 1);
    if (a.text(0).isEmpty() || room.width() < 1 || room.height() < 1)
        return;
    form.countText(a.text(0));
    cQJDrawText text;
    text.SplitLines(readRichText(a.text(0), styleOfText(form, a)), room.width(), form.document.resolution());
    add(form, {QRect(room.x(), room.y(), room.width(), text.preferedHoehe()), form.page.style,
               TextElement{text, true}});
}

// Each character of a line has a cell of its own.
void drawTextMonospace(Form &form, A a)
{
    form.DocumentAdjusted();
    const QString line = QString(a.text(0)).replace(u'\n', u'\r').section(u'\r', 0, 0);
    if (line.isEmpty())
        return;
    form.countText(line);
    cQJDrawStyle style = form.page.style;
    style.textAlignment = a.count() > 6 ? a.whole(6) : TextStyle::Left;
    if (style.textAlignment != TextStyle::Left && style.textAlignment != TextStyle::Right)
        fail(u"TextAlignment is not valid (1 3 are supported)!"_s);
    const int distance = form.dots(a.number(5));
    if (distance < 1)
        fail(u"CharWidth is not valid (must be > 0)!"_s);
    const QRect room = box(form, a, 1);
    cQJDrawText text;
    text.SplitCells(line, room.width(), distance, style, form.document.resolution());
    const bool isHigher = text.preferedHoehe() > room.height();
    if (isHigher || text.firstLine().size() < line.size())
        hintAtHidden(form, line);
    if (!isHigher)
        add(form, {QRect(room.x(), room.y(), room.width(), text.preferedHoehe()), form.page.style,
                   TextElement{text}});
}

// Keeps the picture's proportions. Without a size its dots are those of 300 an inch.
void drawPicture(Form &form, A a)
{
    form.DocumentAdjusted();
    const QString &name = a.text(0);
    if (name.isEmpty())
        fail(u"Can't load Picture without Filename!"_s);
    const QImage picture = GetPictureViaCache(form.document.queryContext, name);
    if (picture.isNull())
        fail(u"Can't load Picture '%1'!"_s.arg(name));
    double scale = form.document.resolution().dpi / 300;
    if (a.count() > 3 && a.number(3) > 0)
        scale = double(form.dots(a.number(3))) / picture.width();
    else if (a.count() > 4 && a.number(4) > 0)
        scale = double(form.dots(a.number(4))) / picture.height();
    const int longest = form.dots(INT_MAX);
    const QSize size = (QSizeF(picture.size()) * scale).boundedTo(QSizeF(longest, longest)).toSize();
    add(form, {QRect(QPoint(form.dots(a.number(1)), form.dots(a.number(2))), size), form.page.style,
               PictureElement{name, picture.rect()}});
}

QString reasonForNoBarcode(const Form &form, A a, const ErrorList &errors)
{
    if (!errors.isEmpty())
        return errors.last().msg;
    if (a.text(0).isEmpty())
        return form.giroReason.isEmpty() ? u"Der Text ist leer."_s : u"CreateGiroCode: "_s + form.giroReason;
    return u"Die Art %1 wird nicht gezeichnet."_s.arg(cQJBarcode::CodeName(a.whole(1)));
}

void drawBarcode(Form &form, A a)
{
    ErrorList errors;
    const Barcode code = cQJBarcode::Create(a.whole(1), a.text(0), errors, a.count() < 7 || a.boolean(6));
    form.notes << errors;
    const int module = form.dots(a.number(4)), height = form.dots(a.number(5));
    if (code.signs.isEmpty())
        form.hint(u"Kein Barcode. "_s + reasonForNoBarcode(form, a, errors));
    else if (height < 1 || module < 1)
        form.hint(u"Kein Barcode. Er hat keine Höhe oder keine Breite."_s);
    qsizetype modules = 0;
    for (const Barcode::Sign &sign : code.signs)
        modules += sign.modules.size();
    add(form, {QRect(form.dots(a.number(2)), form.dots(a.number(3)),
                     code.isSquare ? height : int(modules) * module, height),
               form.page.style, BarcodeElement{code, module}});
}

// What they do. The marks of areas don't run.
const std::map<QString, void (*)(Form &, A)> runs = {
    {u"SetExemplare"_s, [](Form &f, A a) { f.document.exemplaranzahl = qBound(1, a.whole(0), 1000); }},
    {u"SetDocumentSize"_s, [](Form &f, A a) { f.document.pSetup.SetDocumentSize(a.whole(0), a.whole(1)); }},
    {u"SetRenderingHints"_s, [](Form &f, A a) { f.page.SetRenderingHints(a.text(0)); }},
    {u"SetDocumentData"_s, [](Form &f, A a) { f.document.metaData.SetMetaData(a.text(0), a.text(1)); }},
    {u"SetDocument"_s, setDocument},
    {u"SetArea"_s, setArea},
    {u"SetAreaMin"_s, setAreaMin},
    {u"SetTextFont"_s,
     [](Form &f, A a) {
         f.page.style.textFont = a.text(0);
         f.page.style.textFontPDF = a.count() > 1 && !a.text(1).isEmpty() ? a.text(1) : a.text(0);
     }},
    {u"SetTextSize"_s,
     [](Form &f, A a) {
         f.page.style.textSize = qMin(
             inRange(a.whole(0), 1, INT_MAX, u"TextSize is not valid (values > 0 are supported)!"_s), 1000);
     }},
    {u"SetTextColor"_s, [](Form &f, A a) { f.page.style.textColor = a[0].color(); }},
    {u"SetTextBold"_s, [](Form &f, A a) { f.page.style.textBold = a.boolean(0); }},
    {u"SetTextItalic"_s, [](Form &f, A a) { f.page.style.textItalic = a.boolean(0); }},
    {u"SetTextUnderline"_s, [](Form &f, A a) { f.page.style.textUnderline = a.boolean(0); }},
    {u"SetTextAlignment"_s, [](Form &f, A a) { f.page.style.textAlignment = alignment(a, 0); }},
    {u"SetTextLineSpacing"_s,
     [](Form &f, A a) {
         f.page.style.textLineSpacing =
             inRange(a.number(0), 0.1, 10.0, u"TextLineSpacing is not valid (must between 0.1 and 10)!"_s);
     }},
    {u"SetLineWidth"_s,
     [](Form &f, A a) {
         f.page.style.lineWitdh =
             inRange(a.whole(0), 0, INT_MAX, u"LineWidth is not valid (values > -1 are supported)!"_s);
     }},
    {u"SetLineColor"_s, [](Form &f, A a) { f.page.style.lineColor = a[0].color(); }},
    {u"SetFillColor"_s, [](Form &f, A a) { f.page.style.fillColor = a[0].color(); }},
    {u"SetCurrentTable"_s, setCurrentTable},
    {u"DrawText"_s, drawText},
    {u"DrawStyledText"_s, drawStyledText},
    {u"DrawTextMonospace"_s, drawTextMonospace},
    {u"DrawLine"_s, drawLine},
    {u"DrawVerticalLine"_s, drawVerticalLine},
    {u"DrawHorizontalLine"_s, drawHorizontalLine},
    {u"DrawPicture"_s, drawPicture},
    {u"DrawRect"_s, shape<ShapeElement::Rect, false>},
    {u"DrawRoundRect"_s, shape<ShapeElement::RoundRect, false>},
    {u"DrawOval"_s, shape<ShapeElement::Oval, false>},
    {u"FillRect"_s, shape<ShapeElement::Rect, true>},
    {u"FillRoundRect"_s, shape<ShapeElement::RoundRect, true>},
    {u"FillOval"_s, shape<ShapeElement::Oval, true>},
    {u"FillAreaVertical"_s, fillAreaVertical},
    {u"DrawBarcode"_s, drawBarcode},
    {u"PageBreak"_s, pageBreak},
    {u"ExitTable"_s, exitTable},
};

// A "[" begins the parameters that may be missing.
QList<int> parameterTypes(const QString &syntax)
{
    static const QRegularExpression parts(u"\\[|\\w+( as (\\w+)( = [-\\w]+)?)?"_s);
    const qsizetype open = syntax.indexOf(u'(');
    QList<int> types;
    if (open < 0)
        return types;
    for (const QRegularExpressionMatch &match : parts.globalMatch(syntax, open)) {
        const int type = mZBCalc::typeOfWord(match.captured(2));
        types << (match.captured(0) == u"["  ? mZBCalc::optional
                  : type == mZBCalc::variant ? mZBCalc::number
                                             : type);
    }
    return types;
}

} // namespace

QList<cZBSCmdTemplate> formCommands(cZBScriptFormular &form)
{
    static const QList<cZBSCmdTemplate> templates = [] {
        static const QRegularExpression types(u" as \\w+( = [-\\w]+)?"_s);
        QList<cZBSCmdTemplate> result;
        for (const PrintCommand &command : printCommands()) {
            result << cZBSCmdTemplate{command.id,
                                      command.kind,
                                      command.syntax.section(u'(', 0, 0),
                                      parameterTypes(command.syntax),
                                      QString(command.syntax).remove(types),
                                      command.syntax,
                                      {},
                                      command.isHidden};
        }
        return result;
    }();
    QList<cZBSCmdTemplate> result = templates;
    for (cZBSCmdTemplate &command : result) {
        const auto found = runs.find(command.name);
        if (found == runs.end())
            continue;
        command.canExit = found->second == exitTable;
        command.run = [&form, run = found->second](cZBSCommand &c) {
            const size_t before = form.elements.size();
            form.command = &c;
            run(form, Arguments(form.ep, c.paramValue));
            form.drawnBy.resize(form.elements.size(), &c);
            if (form.elements.size() > before)
                form.elements.back().cmd_id = c.cmd;
        };
    }
    return result;
}
