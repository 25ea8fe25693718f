// The mail accounts that the user may send with. They belong to no firm.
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
    int mailsOf(const cSMTPServer &account) const;
};
