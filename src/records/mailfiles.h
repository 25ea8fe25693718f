// The files of a stored mail: its own and the predefined ones.
#pragma once

#include "core/errors.h"
#include "records/mailmessage.h"

class cMail;

bool loadMailFiles(const cMail &mail, QList<MailFile> &files,
                   ErrorList &errors); // false when one can't be read
bool deleteMailFiles(const cMail &mail, ErrorList &errors);
qint64 sizeOfMailFiles(const cMail &mail);
qint64 sizeOfAliases(const cMail &mail);
