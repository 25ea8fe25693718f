// Sends the mails of an outbox, one after the other, and shows how far it is. It stands in a page or window
// and stops with it.
//
// What became of a mail is stored in its record before an event tells of it, and that it may arrive before
// the server has all of it: a mail that went out is never sent again, and the outbox shows why another one
// failed. So who holds a copy of the record loads it anew. An event is the last thing that happens: its
// handler may start the next transfer or close the window.
#pragma once

#include "business/mail/mail.h"
#include "business/mail/smtpserver.h"
#include "business/mail/smtpsocket.h"
#include "core/errors.h"
#include "ui/buttons.h"
#include "ui/container.h"

#include <QTimer>

class cSMTPControl : public cContainerControl {
public:
    cSMTPControl();
    ~cSMTPControl() override;

    // Locks the mail, which belongs to the outbox from now on. False, where possible with the reason: it
    // isn't sent, nor is any other while the control is at work.
    bool Add2Queue(const iQueryContext &context, RowId mail, ErrorList &errors);
    void StartTransfer(const iQueryContext &context); // the last one first
    void StopTransfer();
    void StartServerTest(const cSMTPServer &account); // as it is, also when it isn't stored
    bool isInProcess() const { return m_mail || m_isTest || m_next.isActive(); }

    Event<void(const cMail &mail)> SMTPMailSent;
    // The server has refused the mail, and others follow; or the connection or the login failed, and they
    // stay in the outbox. There is no mail in a test.
    Event<void(const cMail *mail, const QString &message)> SMTPError;
    Event<void(const ErrorList &errors, RowId mail)>
        SMTPQueueError;          // refused before it was sent; others follow
    Event<void()> SMTPStoppMail; // by the user
    Event<void(const QString &greeting)> SMTPConnectionEstablished;
    Event<void()> SMTPConnectionTimeOut; // of a test, in place of SMTPError; the user is told anyway

    static bool isSMTPInProcess(); // any of them
    static void StopAllProcesses();
    static bool mayStopAll(); // before windows close: the user decides, and false means that they stay

    bool useProgressbar = true, useStatusLabel = true, useStopButton = true;
    std::chrono::milliseconds patience = std::chrono::seconds(30); // until the connection stands

    bLabel LStatus;
    bProgressBar PBSendStatus;
    cPSCanvasButton CBCancel{u"process-stop"_s, u"E-Mail-Versand stoppen"_s};

private:
    void sendNext();
    bool takeAccount(cMail &mail, ErrorList &errors) const;
    bool send(ErrorList &errors);
    void transmit(const cSMTPServer &account, const EmailMessage &message);
    void connected(const QString &greeting);
    void showProgress(int sent, int left);
    void completing();
    void delivered();
    void refuse(ErrorList errors);
    void failed(const QString &message, bool endsAll = true);
    void timedOut();

    bool store(cMail &mail, cMail::MAIL_STATUS status, const QString &message, ErrorList &errors);
    cMail settle(cMail::MAIL_STATUS status, const QString &message = {});
    void goOn();
    void showPanel(bool visible);

    iQueryContext m_context;
    QList<RowId> m_queue;
    int m_total = 0; // when the transfer began

    RowId m_mail = 0; // in work
    bool m_isTest = false;
    QString m_account;
    int m_sent = 0;            // bytes of the mail
    bool m_isOnItsWay = false; // the server may have all of it, and hasn't answered yet

    SMTPSocket m_socket;
    SMTPSecureSocket m_secureSocket;
    QTimer m_next, m_patience;
};
