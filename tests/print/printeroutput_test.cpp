#include "print/printeroutput.h"

#include "core/files.h"
#include "print/pdf.h"
#include "sampledocument.h"
#include "support/failures.h"
#include "support/printsystem.h"
#include "support/run.h"

#include <QComboBox>
#include <QDir>
#include <QLineEdit>
#include <QPrintDialog>
#include <QRadioButton>
#include <QTimer>

namespace {

// "123" for three pages
QString pagesIn(const QString &file)
{
    QString pages;
    for (const QString &page : outputOf(u"pdftotext"_s, {file, u"-"_s}).split(u"Seite "_s).mid(1))
        pages += page[0];
    return pages;
}

// Where each text stands, on sheets of which size.
QString placesIn(const QString &file)
{
    const QString text = outputOf(u"pdftotext"_s, {u"-bbox"_s, file, u"-"_s});
    static const QRegularExpression digits(u"(\\.\\d)\\d+"_s);
    return text.mid(text.indexOf(u"<page")).replace(digits, u"\\1"_s);
}

} // namespace

// The printer writes a file here.
TEST(PrinterOutput, HasTheChosenPages)
{
    const QTemporaryDir folder;
    const std::array documents{sampleDocument(3)};
    const struct {
        int from, to, copies;
        QString pages;
        QPrinter::PageOrder order = QPrinter::FirstPageFirst;
    } cases[] = {
        {0, 0, 1, u"123"_s}, // all
        {2, 3, 1, u"23"_s},
        {3, 9, 2, u"33"_s},
        {1, 2, 2, u"2121"_s, QPrinter::LastPageFirst},
    };
    for (const auto &[from, to, copies, pages, order] : cases) {
        const QString file = folder.filePath(pages);
        QPrinter printer;
        printer.setOutputFormat(QPrinter::PdfFormat);
        printer.setOutputFileName(file);
        printer.setFromTo(from, to);
        printer.setCopyCount(copies);
        printer.setPageOrder(order);
        ErrorList errors;
        EXPECT_TRUE(printDocuments(printer, documents, errors));
        EXPECT_EQ(pagesIn(file), pages);
    }
}

TEST(PrinterOutput, LeavesNoBrokenFileOnAFullDisk)
{
    const auto dialog = std::exchange(PageSetupDialog, [](PrinterSetup &) { return true; });
    cPrinterSetup::GetPrinterSetup(u"Liste"_s, true, cPrinterSetup::Hochformat);
    PageSetupDialog = dialog;

    const QTemporaryDir folder;
    const QString file = folder.filePath(u"Reisen.pdf"_s);
    const auto print = [&](int pages, ErrorList &errors) {
        QPrinter printer;
        printer.setOutputFileName(file);
        return printDocuments(printer, std::array{sampleDocument(pages)}, errors);
    };
    ErrorList errors;
    ASSERT_TRUE(print(2, errors));
    for (const int size : {0, 100, 4000}) {
        const FullDisk full(size);
        errors.clear();
        EXPECT_FALSE(print(1, errors)) << size;
        EXPECT_TRUE(cErrorLog::LogToString(errors).contains(folder.path()));
    }
    EXPECT_EQ(pagesIn(file), u"12") << "the older one is still there";
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files), QStringList(u"Reisen.pdf"_s));
    EXPECT_GT(mPrint::DeletePrinterSetups(), 0) << "the paper was not at fault";
}

// On paper that is printed on both sides.
TEST(PrinterOutput, BeginsEachDocumentOnANewSheet)
{
    const std::array documents{sampleDocument(1), sampleDocument(3), sampleDocument(2)};
    for (const auto &[order, sides] :
         {std::pair{QPrinter::FirstPageFirst, u"1 123 12"_s}, {QPrinter::LastPageFirst, u"123 121"_s}}) {
        const PrintSystem system;
        QPrinter printer;
        printer.setPrinterName(u"Buero"_s);
        printer.setDuplex(QPrinter::DuplexLongSide);
        printer.setPageOrder(order);
        ErrorList errors;
        EXPECT_TRUE(printDocuments(printer, documents, errors));
        QString printed;
        for (const QString &page :
             outputOf(u"pdftotext"_s, {system.sentFile(), u"-"_s}).chopped(1).split(u'\f'))
            printed += page.isEmpty() ? u' ' : page.trimmed().back();
        EXPECT_EQ(printed, sides);
    }
}

TEST(PrinterOutput, LiesOnFixedSheetsAsInThePdf)
{
    for (const int ausrichtung : {cPrinterSetup::Hochformat, cPrinterSetup::Querformat}) {
        const PrintSystem system;
        const std::array documents{sampleDocument(2, QPageSize::A4, ausrichtung)};
        ErrorList errors;
        QPrinter printer(QPrinter::HighResolution);
        printer.setPrinterName(u"Buero"_s);
        EXPECT_TRUE(printDocuments(printer, documents, errors))
            << cErrorLog::LogToString(errors).toStdString();
        const QTemporaryDir folder;
        const QString file = folder.filePath(u"same.pdf"_s);
        Progress progress;
        ASSERT_TRUE(writePdf(documents, file, {}, progress, errors));
        EXPECT_EQ(placesIn(system.sentFile()), placesIn(file));
    }
}

TEST(PrinterOutput, PicksSinglePages)
{
    const PrintSystem system;
    const std::array documents{sampleDocument(6), sampleDocument(3)};
    QTimer::singleShot(0, [] {
        auto *dialog = dynamic_cast<QPrintDialog *>(QApplication::activeModalWidget());
        dialog->findChild<QRadioButton *>(u"pagesRadioButton"_s)->setChecked(true);
        dialog->findChild<QLineEdit *>(u"pagesLineEdit"_s)->setText(u"2,5"_s);
        dialog->accept();
    });
    const auto printer = choosePrinter(documents[0].pSetup, 6);
    ASSERT_TRUE(printer);
    ErrorList errors;
    EXPECT_TRUE(printDocuments(*printer, documents, errors));
    EXPECT_EQ(pagesIn(system.sentFile()), u"252");
    EXPECT_FALSE(hasAllPages(*printer, documents));
    EXPECT_FALSE(system.options().contains("page-ranges")) << "it would pick from these again";

    printer->setFromTo(7, 9);
    EXPECT_FALSE(printDocuments(*printer, documents, errors)) << "there are no such pages";
}

TEST(PrinterOutput, KnowsThatThePrintSystemLeavesOutEvenPages)
{
    const PrintSystem system;
    const std::array documents{sampleDocument(3)};
    for (const int set : {0, 1}) { // all, odd
        QTimer::singleShot(0, [set] {
            auto *dialog = dynamic_cast<QPrintDialog *>(QApplication::activeModalWidget());
            dialog->findChild<QComboBox *>(u"pageSetCombo"_s)->setCurrentIndex(set);
            dialog->accept();
        });
        const auto printer = choosePrinter(documents[0].pSetup, 3);
        ASSERT_TRUE(printer);
        EXPECT_EQ(hasAllPages(*printer, documents), set == 0);
    }
}

TEST(PrinterOutput, IsNotDoneWhenThePrinterRefusesIt)
{
    const auto dialog = std::exchange(PageSetupDialog, [](PrinterSetup &) { return true; });
    cPrinterSetup::GetPrinterSetup(u"Liste"_s, true, cPrinterSetup::Hochformat);
    PageSetupDialog = dialog;

    const PrintSystem system(false);
    QPrinter printer;
    printer.setPrinterName(u"Buero"_s);
    ErrorList errors;
    EXPECT_FALSE(printDocuments(printer, std::array{sampleDocument()}, errors));
    const QString said = cErrorLog::LogToString(errors);
    EXPECT_TRUE(said.startsWith(u"Der Drucker 'Buero' hat den Auftrag nicht angenommen: ") &&
                said.count(u"Buero") == 2)
        << said.toStdString();
    EXPECT_GT(mPrint::DeletePrinterSetups(), 0) << "the paper was not at fault";
}
