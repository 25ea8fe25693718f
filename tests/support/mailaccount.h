// An account of the first user at the mail server of a test, not stored yet.
#pragma once

#include "business/mail/smtpserver.h"
#include "support/mailserver.h"

inline cSMTPServer accountAt(const MailServer &server, const iQueryContext &context)
{
    cSMTPServer account(context);
    account.Description = u"Büro"_s;
    account.ServerName = u"127.0.0.1"_s;
    account.PortNumber = server.serverPort();
    account.SenderEMailAddress = u"ich@x"_s;
    account.Benutzer_id = 1;
    return account;
}
