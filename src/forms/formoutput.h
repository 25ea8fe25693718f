// What becomes of a form's documents. Each of these answers what was done, and shows what went wrong.
#pragma once

#include "forms/formjob.h"
#include "print/pdfcreator.h"

enum class Done { Nothing, SomePages, Everything };
using FormOutput = std::function<Done(std::span<const cQJPrintDokument> documents)>;

Done sendToPrinter(std::span<const cQJPrintDokument> documents); // on the printer that the user chooses
Done savePdf(std::span<const cQJPrintDokument> documents, const QString &jobTitle); // the name of one for all
Done mailDocuments(std::span<const cQJPrintDokument> documents);

FormResult runShown(FormJob job); // if it takes long, the user sees how far it is and can stop it
void showErrors(const cFormularNT &form, ErrorList errors); // with the lines of the form
Done runFor(const FormOutput &output, const FormJob &job);  // which gets complete documents only

// Writes the mails, or puts them into the outbox. Without it nobody offers to mail.
extern std::function<bool(const iQueryContext &context, std::vector<cQJPDFCreator::MailAttachment> documents)>
    SendMails;

void printTestPage(); // what a printer reaches, on two pages
