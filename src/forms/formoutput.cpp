#include "forms/formoutput.h"

#include "core/progress.h"
#include "core/session.h"
#include "print/printeroutput.h"

#include <QPainter>

FormResult runShown(FormJob job)
{
    constexpr int patience = 300; // ms
    const Job shown{.title = u"Lade Dokument(e)..."_s,
                    .maximum = job.data.size() > 1 ? qsizetype(job.data.size()) : 0};
    QElapsedTimer clock;
    std::unique_ptr<Progress> progress;
    job.goOn = [&](int document, int page) {
        if (!clock.isValid())
            clock.start();
        if (!progress && clock.elapsed() < patience)
            return true;
        if (!progress)
            progress = progressFor(shown);
        return progress->say(u"Lade Dokument %1, Seite %2"_s.arg(document).arg(page)) &&
               progress->step(document - 1 - progress->value());
    };
    return run(job);
}

void showErrors(const cFormularNT &form, ErrorList errors)
{
    for (cErrorLog &error : errors) {
        if (error.selLenght > 0) // else it is not about a place in the script
            error.msg =
                u"Formular '%1', Zeile %2: %3"_s.arg(form.name, QString::number(error.line + 1), error.msg);
    }
    Session::current().showErrors(errors);
}

static Done everythingIf(bool isDone)
{
    return isDone ? Done::Everything : Done::Nothing;
}

Done runFor(const FormOutput &output, const FormJob &job)
{
    const FormResult result = runShown(job);
    showErrors(job.form, result.errors);
    return result.isComplete ? output(result.documents) : Done::Nothing;
}

Done sendToPrinter(std::span<const cQJPrintDokument> documents)
{
    qsizetype pages = 1;
    for (const cQJPrintDokument &document : documents)
        pages = qMax(pages, qsizetype(document.seiten.size()));
    const auto printer = choosePrinter(documents.front().pSetup, int(pages));
    ErrorList errors;
    const bool isPrinted = printer && printDocuments(*printer, documents, errors);
    Session::current().showErrors(errors);
    return isPrinted && !hasAllPages(*printer, documents) ? Done::SomePages : everythingIf(isPrinted);
}

Done savePdf(std::span<const cQJPrintDokument> documents, const QString &jobTitle)
{
    return everythingIf(jobTitle.isEmpty() ? cQJPDFCreator::CreateSave(documents)
                                           : cQJPDFCreator::CreateSave(documents, jobTitle + u".pdf"_s));
}

decltype(SendMails) SendMails;

Done mailDocuments(std::span<const cQJPrintDokument> documents)
{
    std::vector<cQJPDFCreator::MailAttachment> attachments;
    if (std::ranges::any_of(documents, &cQJMetaData::mailNoScript, &cQJPrintDokument::metaData)) {
        for (const cQJPrintDokument &document : documents)
            attachments.push_back({document.metaData, {}, {}});
    } else {
        attachments = cQJPDFCreator::CreateMailAttachments(documents);
    }
    return everythingIf(!attachments.empty() &&
                        SendMails(documents.front().queryContext, std::move(attachments)));
}

void printTestPage()
{
    cPrinterSetup paper{PrinterSetup()};
    paper.Init();
    const auto printer = choosePrinter(paper, 2);
    QPainter painter;
    if (!printer || !painter.begin(printer.get()))
        return;
    QFont large = painter.font();
    large.setPointSize(72);
    painter.setFont(large);
    const QRect reached = painter.viewport();
    for (const int page : {1, 2}) {
        if (page > 1)
            printer->newPage();
        painter.setPen(QPen(Qt::black, 0));
        painter.drawRect(reached.adjusted(0, 0, -1, -1));
        painter.setPen(QColor(150, 150, 150));
        painter.drawText(reached, Qt::AlignCenter, QString::number(page));
    }
}
