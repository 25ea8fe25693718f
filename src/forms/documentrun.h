// Lays out one document. Its areas follow one another, each on the next page when this one has no room left.
#pragma once

#include "business/masterdata/formularnt.h"
#include "forms/formareas.h"
#include "forms/zbscriptformular.h"

class DocumentRun {
public:
    using GoOn = std::function<bool(int page)>; // is asked after each page, and often in between

    // The script is read from the form, unless it is there from the document before.
    DocumentRun(const cFormularNT &definition, const cFormData &data, const cPrinterSetup &paper,
                std::optional<FormScript> &script, GoOn goOn = {});

    // False when the document is not whole: there are errors, or it was not to go on.
    bool print(ErrorList &errors);

    // Runs each area, and makes no pages. Without data nobody knows what some conditions are.
    void check(ErrorList &errors, bool assumed);

    cZBScriptFormular form;

private:
    struct Ended {}; // is thrown when the document can't be finished

    bool untilEnd(void (DocumentRun::*work)(), ErrorList &errors);
    void printPages();
    void checkAreas();
    void checkHeight(int ofOthers); // of the area that ran last
    void beginPage();
    void endPage();
    void turnPage(FormAreas &areas, AreaType area);
    void printTable(FormAreas &table);
    void printArea(FormAreas &areas, AreaType area);
    bool tryArea(FormAreas &areas, AreaType area, bool again);
    bool place(int end);
    int endOf(AreaType area) const;
    void measureTable(FormAreas &table, bool isAlone);
    bool hasRow(const FormAreas &table) const; // after those that were printed
    void runArea(FormAreas &areas, AreaType area);
    void addArea();
    bool goesOn();
    [[noreturn]] void fail(const QString &reason);
    [[noreturn]] void failTooHigh(AreaType area, const QString &consequence = {});
    [[noreturn]] void failOnPaper();

    const GoOn m_goOn;
    bool m_isStopped = false; // by who asked for the document
    ErrorList m_errors;
    std::optional<FormScript> &m_script;
    PageRotation m_rotation = PageRotation::None; // of the pages that don't choose their own
    cQJPrintArea m_footer;                        // of this page
    int m_contentEnd = 0;                         // above it
    int m_belowHeader = 0, m_belowRows = 0;       // what a table keeps free
    bool m_tableEnds = false;                     // before its last row
};
