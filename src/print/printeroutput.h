// Documents on paper. The user chooses the printer before the pages are made:
//
//     if (const std::unique_ptr<QPrinter> printer = choosePrinter(setup, pages))
//         printDocuments(*printer, makeDocuments(), errors);
#pragma once

#include "print/document.h"

#include <QPrinter>
#include <functional>
#include <memory>

// Nothing when he cancelled. Tests answer instead.
extern std::function<std::unique_ptr<QPrinter>(const cPrinterSetup &setup, int pages)> choosePrinter;

// The pages and copies that he chose.
bool printDocuments(QPrinter &printer, std::span<const cQJPrintDokument> documents, ErrorList &errors);
bool hasAllPages(const QPrinter &printer, std::span<const cQJPrintDokument> documents); // or only some
