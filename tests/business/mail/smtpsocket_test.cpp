#include "business/mail/mail.h"
#include "business/mail/smtpserver.h"
#include "business/mail/smtpsocket.h"
#include "support/mailserver.h"

#include <QEventLoop>
#include <QTimer>
#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;

namespace {

EmailMessage letter(const QString &text = u"Grüsse"_s)
{
    return {.from = u"Jörg Muster <ich@müller.example>"_s,
            .to = {u"a@x"_s, u"<b@x>"_s},
            .subject = u"Ä"_s,
            .text = text};
}

// Sends and waits for what becomes of it.
QString outcome(SMTPSocket &socket, const MailServer &server)
{
    QEventLoop waiting;
    QString result = u"nothing"_s;
    const auto end = [&](const QString &said) {
        result = said;
        waiting.quit();
    };
    socket.MailSent = [&] { end(u"sent"_s); };
    socket.Error = [&] { end(u"error %1"_s.arg(socket.LastErrorCode)); };
    socket.ServerError = [&](int code, const QString &text, const EmailMessage &) {
        end(u"%1 %2"_s.arg(code).arg(text));
    };
    if (socket.Address.isNull()) {
        socket.Address = u"127.0.0.1"_s;
        socket.Port = server.serverPort();
        socket.SendMail();
    }
    QTimer::singleShot(10000, &waiting, &QEventLoop::quit);
    waiting.exec();
    return result;
}

std::unique_ptr<SMTPSocket> socketFor(MailServer::Kind kind)
{
    if (kind == MailServer::Plain)
        return std::make_unique<SMTPSocket>();
    auto socket = std::make_unique<SMTPSecureSocket>();
    socket->SMTPConnectionMode = kind == MailServer::Tls ? SMTPSecureSocket::Tls : SMTPSecureSocket::StartTls;
    return socket;
}

} // namespace

TEST(SmtpSockets, DeliverMessagesAsTheyAre)
{
    for (const MailServer::Kind kind : {MailServer::Plain, MailServer::StartTls, MailServer::Tls}) {
        MailServer server(kind);
        const auto socket = socketFor(kind);
        socket->Username = u"ich"_s;
        socket->Password = u"geheim"_s;
        const EmailMessage large = letter(u".\r..\r.Punkt\r"_s + u"Länge "_s.repeated(20000));
        socket->Messages = {large, letter()};
        int told = 0, sent = 0;
        QString greeting;
        socket->ConnectionEstablished = [&](const QString &text) { greeting = text; };
        socket->SendProgress = [&](int bytes, int) { return sent += bytes, false; };
        socket->MessageSent = [&](const EmailMessage &) { ++told; };
        ASSERT_EQ(outcome(*socket, server), u"sent"_s) << kind;
        EXPECT_EQ(greeting, u"Willkommen bereit"_s);
        EXPECT_EQ(told, 2);
        ASSERT_EQ(server.messages.size(), 2);
        EXPECT_GE(sent, server.messages[0].size() + server.messages[1].size());
        const auto bodyOf = [](const QByteArray &source) { return source.mid(source.indexOf("\r\n\r\n")); };
        EXPECT_EQ(bodyOf(server.messages[0]), bodyOf(large.source()));
        EXPECT_THAT(server.messages[1].toStdString(),
                    StartsWith("From: =?utf-8?B?SsO2cmcgTXVzdGVy?= <ich@xn--mller-kva.example>\r\n"));

        const std::string mark = kind == MailServer::Plain ? "" : "*";
        EXPECT_THAT(server.commands, Contains(mark + "AUTH PLAIN AGljaABnZWhlaW0="));
        EXPECT_THAT(server.commands, Contains(mark + "RCPT TO:<b@x>"));
        EXPECT_THAT(server.commands,
                    Contains(StartsWith(mark + "MAIL FROM:<ich@xn--mller-kva.example> SIZE=")));
    }
}

TEST(SmtpSockets, SayWhatWentWrong)
{
    const struct {
        MailServer::Kind kind;
        const char *word, *answer;
        const char16_t *outcome;
    } cases[] = {
        {MailServer::Plain, "220", "554-Kein\r\n554 Dienst", u"554 Kein Dienst"},
        {MailServer::Plain, "220", "HTTP/1.1 400 Bad Request", u"error 106"},
        {MailServer::Plain, "220", "", u"error 102"},
        {MailServer::Plain, "220", "-", u"error 102"},
        {MailServer::Plain, "AUTH", "535 falsches Kennwort", u"535 falsches Kennwort"},
        {MailServer::Plain, "AUTH", "334 ", u"error 106"},
        {MailServer::Plain, "RCPT", "550 kennt niemand", u"550 a@x: kennt niemand"},
        {MailServer::Plain, "RCPT", "550 <a@x> kennt niemand", u"550 <a@x> kennt niemand"},
        {MailServer::Plain, "DATA", "250 schon fertig", u"error 106"},
        {MailServer::Plain, ".", "552 zu gross", u"552 zu gross"},
        {MailServer::Plain, ".", "", u"error 102"},
        {MailServer::StartTls, "EHLO", "250 AUTH PLAIN", u"error 22"},
        {MailServer::StartTls, "STARTTLS", "454 heute nicht", u"454 heute nicht"},
        {MailServer::StartTls, "STARTTLS", "220 los\r\n250 AUTH PLAIN", u"error 22"},
    };
    for (const auto &row : cases) {
        MailServer server(row.kind);
        server.answers[row.word] = row.answer;
        const auto socket = socketFor(row.kind);
        socket->patience = std::chrono::milliseconds(300);
        socket->Username = u"ich"_s;
        socket->Messages = {letter()};
        int told = 0;
        socket->MessageSent = [&](const EmailMessage &) { ++told; };
        EXPECT_EQ(outcome(*socket, server), QString::fromUtf16(row.outcome)) << row.word << ' ' << row.answer;
        EXPECT_EQ(told, 0);
        if (row.kind != MailServer::Plain) {
            EXPECT_THAT(server.commands, Not(Contains(StartsWith("AUTH"))));
        }
    }
}

TEST(SmtpSockets, TrustOnlyValidCertificates)
{
    for (const MailServer::Kind kind : {MailServer::StartTls, MailServer::Tls}) {
        MailServer server(kind);
        server.certificate.distrust();
        const auto socket = socketFor(kind);
        socket->Messages = {letter()};
        EXPECT_EQ(outcome(*socket, server), u"error 22"_s);
        EXPECT_THAT(server.messages, IsEmpty());
    }
}

TEST(SmtpSockets, LeaveAServerThatNeverStopsTalking)
{
    for (const QByteArray &endless :
         {QByteArray(5'000'000, 'x'), QByteArray("x\r\n250-").repeated(500'000)}) {
        MailServer server;
        server.answers["EHLO"] = "250-" + endless + "\r\n250 gut";
        SMTPSocket socket;
        socket.Messages = {letter()};
        EXPECT_EQ(outcome(socket, server), u"error 106"_s);
    }
}

TEST(SmtpSockets, NeedAnAddressAndAPort)
{
    const MailServer server;
    SMTPSocket socket;
    socket.Address = u"127.0.0.1"_s;
    socket.SendMail();
    EXPECT_EQ(outcome(socket, server), u"error 107"_s);
    socket.Address = u""_s;
    socket.Port = 25;
    socket.SendMail();
    EXPECT_EQ(outcome(socket, server), u"error 103"_s);
}

TEST(SmtpSockets, CanBeStoppedAndDestroyedByWhoeverHearsThem)
{
    MailServer server;
    QEventLoop waiting;
    auto socket = std::make_unique<SMTPSocket>();
    const auto start = [&] {
        socket = std::make_unique<SMTPSocket>();
        socket->Address = u"127.0.0.1"_s;
        socket->Port = server.serverPort();
        socket->Messages = {letter(u"Länge "_s.repeated(100000))};
    };
    const auto destroy = [&] {
        socket.reset();
        QTimer::singleShot(50, &waiting, &QEventLoop::quit);
    };
    start();
    socket->ConnectionEstablished = [&](const QString &) { destroy(); };
    socket->SendMail();
    waiting.exec();
    start();
    socket->SendProgress = [&](int, int) { return destroy(), true; };
    socket->SendMail();
    waiting.exec();
    EXPECT_EQ(server.messages.size(), 1);
    EXPECT_THAT(server.commands, Contains("QUIT").Times(1)); // between two commands only
    start();
    socket->MessageSent = [&](const EmailMessage &) { destroy(); };
    socket->SendMail();
    waiting.exec();
    EXPECT_EQ(server.messages.size(), 2);
}

// What an account says decides how a mail goes out.
TEST(SmtpSockets, FollowTheMailAccount)
{
    cSMTPServer account{iQueryContext()};
    account.ServerName = u" 127.0.0.1"_s; // as it was pasted
    account.UserName = u"ich "_s;
    account.Password = u"geheim"_s;
    account.SenderEMailAddress = u"ich@x"_s;
    const auto commandsOf = [&](cSMTPServer::AUTHENTICATION_METHOD method, bool copy) {
        MailServer server(MailServer::StartTls);
        account.Authentication = method;
        account.SenderEMailBCC = copy;
        account.PortNumber = server.serverPort();
        account.SMTPConnectionMode = SMTPSecureSocket::StartTls;
        SMTPSecureSocket socket;
        if (method >= cSMTPServer::KennwortMitAuthentifizierung) {
            server.answers["AUTH"] = server.answers["aWNo"] = "334 weiter";
            server.answers["Z2VoZWlt"] = "235 angemeldet";
        }
        cMail::SendSecure(socket, account, {.from = u"ich@x"_s, .to = {u"a@x"_s}});
        EXPECT_EQ(outcome(socket, server), u"sent"_s);
        return std::vector(server.commands.begin() + 3, server.commands.end()); // greeted and encrypted
    };
    const auto mailFrom = StartsWith("*MAIL FROM:<ich@x>");
    EXPECT_THAT(commandsOf(cSMTPServer::Keine, false), ElementsAre(mailFrom, "*RCPT TO:<a@x>", "*DATA"));
    EXPECT_THAT(
        commandsOf(cSMTPServer::Kennwort, true),
        ElementsAre("*AUTH PLAIN AGljaABnZWhlaW0=", mailFrom, "*RCPT TO:<a@x>", "*RCPT TO:<ich@x>", "*DATA"));
    for (const auto method : {cSMTPServer::KennwortMitAuthentifizierung, cSMTPServer::Erweitert})
        EXPECT_THAT(commandsOf(method, false),
                    ElementsAre("*AUTH LOGIN", "*aWNo", "*Z2VoZWlt", mailFrom, "*RCPT TO:<a@x>", "*DATA"));
}
