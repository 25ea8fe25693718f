#include "print/printeroutput.h"

#include "core/files.h"
#include "core/progress.h"
#include "print/pdf.h"

#include <QApplication>
#include <QFileInfo>
#include <QLibrary>
#include <QPrintDialog>
#include <QPrintEngine>
#include <filesystem>

constexpr auto optionsOfCups = QPrintEngine::PrintEnginePropertyKey(0xfe00); // names and values in turn

// The dialog also tells the print system which single pages were chosen, as "2,5". It would count them among
// those that it gets, which are no others. Newer versions of the toolkit tell only the print system.
static void pickNoPagesAgain(QPrinter &printer)
{
    QStringList options = printer.printEngine()->property(optionsOfCups).toStringList();
    if (const qsizetype range = options.indexOf(u"page-ranges"_s); range >= 0) {
        if (printer.pageRanges().isEmpty())
            printer.setPageRanges(QPageRanges::fromString(options.value(range + 1)));
        options.remove(range, 2);
        printer.printEngine()->setProperty(optionsOfCups, options);
    }
}

std::function<std::unique_ptr<QPrinter>(const cPrinterSetup &, int)> choosePrinter =
    [](const cPrinterSetup &setup, int pages) {
        auto printer = std::make_unique<QPrinter>(QPrinter::HighResolution);
        if (setup.setup)
            setSheet(*printer, setup.setup->layout); // what the dialog begins with
        printer->setResolution(setup.horizontalRes);
        QPrintDialog dialog(printer.get(), QApplication::activeWindow());
        dialog.setOptions(QPrintDialog::PrintToFile | QPrintDialog::PrintPageRange |
                          QPrintDialog::PrintCollateCopies | QPrintDialog::PrintShowPageSize);
        dialog.setMinMax(1, pages);
        dialog.setFromTo(1, pages); // what a range begins with
        if (!dialog.exec())
            return std::unique_ptr<QPrinter>();
        pickNoPagesAgain(*printer);
        return printer;
    };

// The print system itself picks odd and even ones.
bool hasAllPages(const QPrinter &printer, std::span<const cQJPrintDokument> documents)
{
    const QStringList options = printer.printEngine()->property(optionsOfCups).toStringList();
    const qsizetype set = options.indexOf(u"page-set"_s);
    const QPageRanges chosen = printer.pageRanges();
    const auto isWhole = [&](const cQJPrintDokument &document) {
        return std::ranges::all_of(
            document.seiten, [&](const cQJPrintSeite &seite) { return chosen.contains(seite.seitennr); });
    };
    return (set < 0 || options.value(set + 1) == u"all") &&
           (chosen.isEmpty() || std::ranges::all_of(documents, isWhole));
}

// What the print system said to the job, if it refused it: the toolkit keeps that to itself.
static std::optional<QString> refusal(const QPrinter &printer)
{
    constexpr int firstFailure = 0x0400; // of IPP's status codes
    const auto status = reinterpret_cast<int (*)()>(QLibrary::resolve(u"cups"_s, 2, "cupsLastError"));
    const auto reason =
        reinterpret_cast<const char *(*)()>(QLibrary::resolve(u"cups"_s, 2, "cupsLastErrorString"));
    const bool isAsked = printer.outputFormat() == QPrinter::NativeFormat && status && reason;
    return isAsked && status() >= firstFailure ? std::optional(QString::fromUtf8(reason())) : std::nullopt;
}

namespace {

// What "In PDF-Datei drucken" writes has a name of its own until it is whole.
class UnfinishedPdf {
public:
    explicit UnfinishedPdf(QPrinter &printer)
        : m_target(printer.outputFileName()),
          m_path(mFileSystem::CreateFolderItem(u"$$$tmp$$$.pdf"_s, QFileInfo(m_target).path()))
    {
        printer.setOutputFileName(m_path);
    }
    ~UnfinishedPdf() { QFile::remove(m_path); }

    bool takePlace() const
    {
        if (!isWholePdf(m_path))
            return false;
        std::error_code failure;
        std::filesystem::rename(m_path.toStdString(), m_target.toStdString(), failure);
        return !failure;
    }
    QString target() const { return m_target; }

private:
    QString m_target, m_path;
};

} // namespace

bool printDocuments(QPrinter &printer, std::span<const cQJPrintDokument> documents, ErrorList &errors)
{
    if (!documents.empty())
        printer.setDocName(documents.front().metaData.jobtitle()); // as the list of print jobs shows it
    printer.setFullPage(true); // places count from the corner of the paper
    std::optional<UnfinishedPdf> pdf;
    if (printer.outputFormat() == QPrinter::PdfFormat)
        pdf.emplace(printer);
    std::optional<cQJGraphics> canvas(printer);
    canvas->Seiten = printer.pageRanges();
    canvas->lastPageFirst = printer.pageOrder() == QPrinter::LastPageFirst;
    canvas->isTwoSided = printer.duplex() != QPrinter::DuplexNone;
    const auto hasChosenPage = [&](const cQJPrintDokument &document) {
        return std::ranges::any_of(
            document.seiten, [&](const cQJPrintSeite &seite) { return canvas->prints(seite.seitennr); });
    };
    if (std::ranges::none_of(documents, hasChosenPage))
        return fail(errors, u"Die gewählten Seiten gibt es nicht."_s);

    const int copies = printer.supportsMultipleCopies() ? 1 : printer.copyCount();
    const Job shown{.title = u"Dokumente drucken..."_s,
                    .statistic = u"Noch zu druckende Seiten: "_s,
                    .maximum = copies * cQJPrintDokument::pageCount(documents),
                    .canStop = false, // the printer would get what there is
                    .showFrom = 50};
    const bool isPrinted = runWithProgress(shown, [&](Progress &progress) {
        canvas->progress = &progress;
        return cQJPrintDokument::PrintDokumente(*canvas, documents, copies);
    });
    canvas.reset(); // only now the job is sent
    const bool isSent = isPrinted && printer.printerState() != QPrinter::Error;
    if (pdf)
        return (isSent && pdf->takePlace()) || failToWritePdf(pdf->target(), errors);
    if (!isSent) {
        mPrint::DeletePrinterSetups(); // so that the user is asked for the paper again
        return fail(errors,
                    u"Die Druckereinstellungen (Papierformat) konnten nicht initialisiert werden!\r"
                    "Bitte setzen Sie das korrekte Papierformat für den gewünschten Drucker und starten Sie "
                    "den Druckvorgang erneut."_s);
    }
    const auto reason = refusal(printer);
    return !reason || fail(errors, u"Der Drucker '%1' hat den Auftrag nicht angenommen: %2"_s.arg(
                                       printer.printerName(), *reason));
}
