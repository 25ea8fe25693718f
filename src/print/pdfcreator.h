// Where the PDF files of a print go: to a place that the user chooses, or to mails. What went wrong is shown
// here, once.
#pragma once

#include "print/pdf.h"

#include <QTemporaryDir>
#include <memory>

namespace cQJPDFCreator {

// Asks whether several documents become one file, and opens what was written if the user wants that. True
// only when everything was written.
bool CreateSave(std::span<const cQJPrintDokument> documents,
                const QString &multiDokDateiName = u"dokumentliste.pdf"_s);

struct MailAttachment {
    cQJMetaData metaData; // of its document: whom the mail is for
    QString file;
    std::shared_ptr<QTemporaryDir> folder; // only this user can read it; it goes with its last owner
};

// One for each document in their order, or none at all: the user stopped, or something failed.
std::vector<MailAttachment> CreateMailAttachments(std::span<const cQJPrintDokument> documents);

} // namespace cQJPDFCreator
