// What becomes of a form's documents. Each of these answers whether it was done, and shows what went wrong.
#pragma once

#include "forms/formjob.h"
#include "print/pdfcreator.h"

FormResult runShown(FormJob job); // if it takes long, the user sees how far it is and can stop it

bool sendToPrinter(std::span<const cQJPrintDokument> documents); // on the printer that the user chooses
bool savePdf(std::span<const cQJPrintDokument> documents,
             const QString &jobTitle = {}); // of several in one file
bool mailDocuments(std::span<const cQJPrintDokument> documents);

// Writes the mails, or puts them into the outbox. Without it nobody offers to mail.
extern std::function<bool(const iQueryContext &context, std::vector<cQJPDFCreator::MailAttachment> documents)>
    SendMails;

void printTestPage(); // what a printer reaches, on two pages
