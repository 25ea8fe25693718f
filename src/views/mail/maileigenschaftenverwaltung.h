// The mail accounts that the user may send with. They belong to no firm. Their passwords are encrypted with
// the key of a computer, which the others import.
#pragma once

#include "business/mail/smtpserver.h"
#include "content/listpage.h"

class wMailEigenschaftenVerwaltung : public ListPage<cSMTPServer> {
public:
    explicit wMailEigenschaftenVerwaltung(const PageCall &call);

protected:
    Selection selectionFor(const Dictionary &values) const override;
    Question deleteQuestion(int count) const override; // says which mails lose their account

private:
    void exportKeys();
    void importKeys();
    int mailsOf(const cSMTPServer &account) const;
};
