#include "print/printeroutput.h"

#include "sampledocument.h"
#include "support/run.h"

#include <QTemporaryDir>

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
        QString printed;
        for (const QString &page : outputOf(u"pdftotext"_s, {file, u"-"_s}).split(u"Seite "_s).mid(1))
            printed += page[0];
        EXPECT_EQ(printed, pages);
    }
}
