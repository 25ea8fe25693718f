#include "print/printeroutput.h"

#include <QApplication>
#include <QPrintDialog>

std::function<std::unique_ptr<QPrinter>(const cPrinterSetup &, int)> choosePrinter =
    [](const cPrinterSetup &setup, int pages) {
        auto printer = std::make_unique<QPrinter>(QPrinter::HighResolution);
        if (setup.setup)
            printer->setPageLayout(setup.setup->layout); // what the dialog begins with
        printer->setResolution(setup.horizontalRes);
        QPrintDialog dialog(printer.get(), QApplication::activeWindow());
        dialog.setOptions(QPrintDialog::PrintToFile | QPrintDialog::PrintPageRange |
                          QPrintDialog::PrintCollateCopies | QPrintDialog::PrintShowPageSize);
        dialog.setMinMax(1, pages);
        return dialog.exec() ? std::move(printer) : nullptr;
    };

bool printDocuments(QPrinter &printer, std::span<const cQJPrintDokument> documents, ErrorList &errors)
{
    if (!documents.empty())
        printer.setDocName(documents.front().metaData.jobtitle()); // as the list of print jobs shows it
    cQJGraphics canvas(printer);
    if (printer.fromPage() > 0) // else all pages
        canvas.ErsteSeite = printer.fromPage();
    if (printer.toPage() > 0)
        canvas.LetzteSeite = printer.toPage();
    canvas.lastPageFirst = printer.pageOrder() == QPrinter::LastPageFirst;
    const int copies = printer.supportsMultipleCopies() ? 1 : printer.copyCount();
    return (cQJPrintDokument::PrintDokumente(canvas, documents, copies) &&
            printer.printerState() != QPrinter::Error) ||
           fail(errors,
                u"Die Druckereinstellungen (Papierformat) konnten nicht initialisiert werden!\r"
                "Bitte setzen Sie das korrekte Papierformat für den gewünschten Drucker und starten Sie "
                "den Druckvorgang erneut."_s);
}
