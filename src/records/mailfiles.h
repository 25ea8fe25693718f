// The files of a stored mail: its own and the predefined ones.
#pragma once

#include "core/errors.h"
#include "records/mailmessage.h"

class cMail;

bool loadMailFiles(cMail &mail, QList<MailFile> &files, ErrorList &errors); // false when one can't be read
qint64 sizeOfMailFiles(cMail &mail);
qint64 sizeOfAliases(const cMail &mail);
