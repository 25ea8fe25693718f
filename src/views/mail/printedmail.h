// Mails what was printed. See forms/formoutput.h.
#pragma once

#include "print/pdfcreator.h"

// In the editor when all of it goes to the same people; else each of them gets a mail, which waits in the
// outbox. False when there is none.
bool mailPrinted(const iQueryContext &context, const std::vector<cQJPDFCreator::MailAttachment> &documents);
