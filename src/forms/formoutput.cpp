#include "forms/formoutput.h"

#include "core/progress.h"
#include "core/session.h"
#include "print/printeroutput.h"

FormResult runShown(FormJob job)
{
    constexpr int patience = 300; // ms
    const Job shown{.title = u"Dokumente erstellen..."_s,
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
        return progress->say(u"Dokument %1, Seite %2"_s.arg(document).arg(page)) &&
               progress->step(document - 1 - progress->value());
    };
    FormResult result = run(job);
    progress.reset();
    Session::current().showErrors(result.errors);
    return result;
}

bool printDocuments(std::span<const cQJPrintDokument> documents)
{
    const auto printer = choosePrinter(documents.front().pSetup);
    ErrorList errors;
    const bool isPrinted = printer && printDocuments(*printer, documents, errors);
    Session::current().showErrors(errors);
    return isPrinted;
}
