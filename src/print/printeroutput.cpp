#include "print/printeroutput.h"

#include "core/progress.h"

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
        dialog.setFromTo(1, pages); // what a range begins with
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
    const Job shown{.title = u"Dokumente drucken..."_s,
                    .statistic = u"Noch zu druckende Seiten: "_s,
                    .maximum = copies * cQJPrintDokument::pageCount(documents),
                    .canStop = false, // the printer would get what there is
                    .showFrom = 50};
    const bool isPrinted = runWithProgress(shown, [&](Progress &progress) {
        canvas.progress = &progress;
        return cQJPrintDokument::PrintDokumente(canvas, documents, copies);
    });
    return (isPrinted && printer.printerState() != QPrinter::Error) ||
           fail(errors,
                u"Die Druckereinstellungen (Papierformat) konnten nicht initialisiert werden!\r"
                "Bitte setzen Sie das korrekte Papierformat für den gewünschten Drucker und starten Sie "
                "den Druckvorgang erneut."_s);
}
