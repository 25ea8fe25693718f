/*
 * Runs a form's script area by area and lays the results out on pages, or for check() just
 * collects the errors. untilEnd() wraps both: Ended breaks a run off from any depth, and m_errors
 * is handed over unless the run was stopped. Content areas run within an attempt, which is kept if
 * the area fits above m_contentEnd and what a table reserves; else the page turns and the area
 * runs again.
 */
#include "forms/documentrun.h"

using enum AreaType;

DocumentRun::DocumentRun(const cFormularNT &definition, const cFormData &data, const cPrinterSetup &paper,
                         std::optional<FormScript> &script, GoOn goOn)
    : form(definition.CreateQuery(), data, paper),
      m_goOn(std::move(goOn)),
      m_script(script)
{
    // m_script belongs to the caller and serves the next document too, unless it was cut for a
    // single one. If it stays empty, untilEnd() runs nothing and hands over the errors.
    if (!m_script || m_script->isOfOneDocument)
        m_script = cutIntoAreas(form, definition.source, m_errors);
    form.formName = definition.name;
    // The answer is the reverse of goesOn(): true means stop. The lambda holds this, so the object
    // has to stay where it is.
    form.host.pause = [this] { return !goesOn(); };
}

bool DocumentRun::goesOn()
{
    m_isStopped = m_goOn && !m_goOn(form.page.pageNumber);
    return !m_isStopped;
}

bool DocumentRun::print(ErrorList &errors)
{
    return untilEnd(&DocumentRun::printPages, errors);
}

void DocumentRun::check(ErrorList &errors, bool assumed)
{
    form.test = true;
    form.assumed = assumed;
    form.ep.anyName = form.data.tableData.empty() && form.data.documentData.list().isEmpty();
    form.host.message = {};
    untilEnd(&DocumentRun::checkAreas, errors);
}

bool DocumentRun::untilEnd(void (DocumentRun::*work)(), ErrorList &errors)
{
    bool isDone = false;
    try {
        if (m_script) {
            (this->*work)();
            isDone = true;
        }
    } catch (const Ended &) {
    }
    if (m_isStopped)
        return false; // without the script's error about it
    errors << m_errors << form.notes;
    return isDone;
}

void DocumentRun::fail(const QString &reason)
{
    m_errors << cErrorLog(reason);
    throw Ended();
}

void DocumentRun::failOnPaper()
{
    fail(u"Das Dokument passt nicht auf das zugewiesene Papierformat. Die Ausgabe wird abgebrochen. Bitte "
         "das Papierformat für den gewünschten Drucker neu zuweisen."_s);
}

// An area that the form lacks is an empty one.
void DocumentRun::runArea(FormAreas &areas, AreaType area)
{
    if (!form.RunArea(area, areas[area], m_errors))
        throw Ended();
}

// The area that ran last.
void DocumentRun::failTooHigh(AreaType area, const QString &consequence)
{
    cErrorLog error(u"Der Bereich '%1' ist zu hoch für das aktuelle Seitenlayout!"_s.arg(AreaName(area)) +
                    consequence);
    if (const cZBSCommand *const height = form.areaSetBy) {
        error.line = height->line;
        error.selStart = height->posStart;
        error.selLenght = height->posEnd - height->posStart;
    }
    m_errors << error;
    throw Ended();
}

void DocumentRun::checkHeight(int ofOthers)
{
    const cQJPage &page = form.page;
    // Applies to a height that a command set. With 500 for the others and a layout of 2000, 1500
    // passes and 1501 fails.
    if (form.areaSetBy && !page.areaAutoSize && page.areaHeight + ofOthers > page.layoutHeight)
        failTooHigh(page.area);
}

// What can come again runs twice: it must not declare a name. Of a table that ends before it has begun, as
// this document lacks it, nobody knows the fields.
void DocumentRun::checkAreas()
{
    int headerAndFooter = 0;
    const bool anyName = form.ep.anyName;
    const auto runAll = [&](FormAreas &areas) {
        form.place = {};
        form.ep.anyName = anyName;
        for (const auto &[area, commands] : areas) {
            // tryArea() reaches the first row by counting up; here it is set directly, for both
            // runs.
            if (area == TableRow)
                form.place.row = 0;
            runArea(areas, area);
            form.ep.anyName |= area == TableHeader && form.exitTable && !form.place.table;
            checkHeight(headerAndFooter);
            // Added after the check, so that an area isn't counted against itself. The areas of
            // the pages run first, so that the content is measured against both.
            if (area == Header || area == Footer)
                headerAndFooter += form.page.areaHeight;
            if (area != Document && area != GraphicsText && area != TableFooter)
                runArea(areas, area);
        }
    };
    runAll(m_script->ofPages);
    std::ranges::for_each(m_script->content, runAll);
}

void DocumentRun::printPages()
{
    runArea(m_script->ofPages, Document);
    if (!form.document.pSetup.IstSizeOk())
        failOnPaper();
    m_rotation = form.page.pageRotateDir;
    beginPage();
    for (FormAreas &areas : m_script->content) {
        if (areas.contains(TableHeader))
            printTable(areas);
        else
            printArea(areas, GraphicsText);
    }
    endPage();
}

// The footer runs before the content, which ends above it.
void DocumentRun::beginPage()
{
    FormAreas &areas = m_script->ofPages;
    cQJPage &page = form.page;
    ++page.pageNumber;
    // An area of the page before may have changed the rotation, so it starts anew. The number is
    // set before the areas run that may print it.
    page.pageRotateDir = m_rotation;
    form.ep.SetConstant(u"PAGE_NUMBER"_s, page.pageNumber);
    runArea(areas, Page);
    runArea(areas, Background);
    page.areaHeight = page.layoutHeight;
    addArea();
    runArea(areas, Header);
    addArea();
    runArea(areas, Footer);
    // A footer of 300 on a layout of 2800 lets the content end at 2500. It is created now from its
    // elements, but added by endPage().
    m_contentEnd = page.layoutHeight - page.areaHeight;
    page.areaTop = qMax(m_contentEnd, 0);
    m_footer = form.document.CreateArea(page, std::move(form.elements));
}

void DocumentRun::endPage()
{
    form.document.AddArea(form.page, std::move(m_footer));
    if (!goesOn())
        throw Ended();
}

void DocumentRun::addArea()
{
    form.document.AddArea(form.page, form.document.CreateArea(form.page, std::move(form.elements)));
}

void DocumentRun::printTable(FormAreas &table)
{
    m_tableEnds = false;
    form.place = {};
    printArea(table, TableHeader);
    while (!m_tableEnds && hasRow(table))
        printArea(table, TableRow);
    // A table that ended early, in its header, a row or its break, gets no footer.
    if (!m_tableEnds)
        printArea(table, TableFooter);
}

bool DocumentRun::hasRow(const FormAreas &table) const
{
    // place.row is the last printed row: with 3 rows, 1 leaves one more and 2 leaves none.
    return table.contains(TableRow) && form.place.table &&
           form.place.row + 1 < int(form.place.table->rows.size());
}

// On this page, or the next one with room for it.
void DocumentRun::printArea(FormAreas &areas, AreaType area)
{
    // Header and footer run anew on each page, so the room can differ. After ten failed tries the
    // area counts as too high.
    for (int tries = 1; !tryArea(areas, area, tries > 1); ++tries) {
        if (tries == 10)
            failTooHigh(area, u" Die Ausgabe wird abgebrochen."_s);
        turnPage(areas, area);
        if (m_tableEnds)
            return;
    }
    // Read now, as turning the page runs other areas, which can set these again.
    const bool breaksAfter = form.page.pageBreak && !form.page.pageBreakBeforeArea;
    // The rest of this area goes on below what the new page already holds, such as the repeated
    // header of a table.
    while (form.document.UeberhangAreaTyp() == area) {
        turnPage(areas, area);
        form.page.areaTop = form.page.currentHeight;
        const int room = endOf(area) - form.page.areaTop;
        if (room <= 0 || !form.document.AddUeberhang(form.page, room))
            failOnPaper();
    }
    if (breaksAfter)
        turnPage(areas, area);
}

// A table ends this page with its break and begins the next one with its header.
void DocumentRun::turnPage(FormAreas &areas, AreaType area)
{
    const bool isWithinTable = area == TableRow;
    // The room for the break was reserved by measureTable(). If the break ends the table, no
    // header follows; else the header goes through printArea() and measures the table for the new
    // page.
    if (isWithinTable) {
        runArea(areas, TableBreak);
        addArea();
        m_tableEnds |= form.exitTable;
    }
    endPage();
    beginPage();
    if (isWithinTable && !m_tableEnds)
        printArea(areas, TableHeader);
}

bool DocumentRun::tryArea(FormAreas &areas, AreaType area, bool again)
{
    // What isn't kept has to be undone, the row number included, or the next try would skip a row.
    cZBScriptFormular::Attempt attempt(form);
    if (area == TableRow)
        ++form.place.row;
    runArea(areas, area);
    const bool exits = form.exitTable;
    // Has to come before place(), which gets m_belowHeader by way of endOf().
    if (area == TableHeader && !exits)
        measureTable(areas, again);
    // A break before the area refuses the first try; after the page has turned, again is true and
    // lets it through.
    const bool isHeldBack = form.page.pageBreak && form.page.pageBreakBeforeArea && !again;
    if (isHeldBack || !place(exits ? m_contentEnd : endOf(area)))
        return false;
    m_tableEnds |= exits;
    attempt.keep();
    return true;
}

bool DocumentRun::place(int end)
{
    constexpr int tolerance = 2;
    cQJPage &page = form.page;
    const int room = qMax(end - page.areaTop, 0);
    page.setAusgabeHoehe(page.GetMinHoehe(room));
    cQJPrintArea area = form.document.CreateArea(page, std::move(form.elements));
    // With a room of 100, an output height of 102 still passes and 103 doesn't; the least height
    // gets no tolerance. The elements are moved away by now, so another try has to run the area
    // again.
    if (room < area.absolutMindestHoehe() || page.areaAusgabeHoehe() > room + tolerance)
        return false;
    form.document.AddArea(page, std::move(area));
    return true;
}

// Above what must follow on the same page.
int DocumentRun::endOf(AreaType area) const
{
    // With a content end of 2500 and 300 for footer and break, rows end at 2200.
    return m_contentEnd - (area == TableHeader ? m_belowHeader : area == TableRow ? m_belowRows : 0);
}

// An error is reported when the area is printed: here the sums are still empty. Messages wait until then too.
// Below a header there is room for a row, unless nothing else is on the page.
void DocumentRun::measureTable(FormAreas &table, bool isAlone)
{
    const auto message = std::exchange(form.host.message, {});
    // The trial runs can change it, but failTooHigh() has to point at the header's own command.
    const cZBSCommand *const height = form.areaSetBy;
    const auto measured = [&](AreaType area, const auto &height) {
        cZBScriptFormular::Attempt attempt(form);
        form.place.row += area == TableRow;
        ErrorList ignored;
        form.RunArea(area, table[area], ignored);
        // The height is read while the attempt lasts, which ends with this lambda.
        return height();
    };
    const int footer = measured(TableFooter, [this] { return form.page.areaCurrentHeight; });
    m_belowRows = footer + measured(TableBreak, [this] { return form.page.areaHeight; });
    const int row = isAlone || !hasRow(table) ? 0 : measured(TableRow, [this] {
        const cQJPrintArea area = form.document.CreateArea(form.page, std::move(form.elements));
        return area.areaAutoSize ? area.absolutMindestHoehe() : area.areaHeight;
    });
    // A footer of 200, a break of 100 and a row of 150 need 450. Without a row, the first term
    // wins if 2 * dots(50) is more than the break.
    m_belowHeader = qMax(footer + 2 * form.dots(50), m_belowRows + row);
    form.host.message = message;
    form.areaSetBy = height;
}
