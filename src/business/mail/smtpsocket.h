// Hands e-mails to a mail server, on the main thread and without waiting for it. What becomes of them is told
// by the events, whose handlers may close the socket, use it again or destroy it.
//
//     SMTPSecureSocket socket;
//     socket.Address = u"mail.example.com"_s;
//     socket.Port = 587;
//     socket.Messages << message;
//     socket.MailSent = [] { … };
//     socket.SendMail();
#pragma once

#include "business/mail/emailmessage.h"
#include "core/event.h"

#include <chrono>
#include <optional>

class SMTPDialogue;

class SMTPSocket {
public:
    // As GetSMTPStatusText explains them.
    enum ErrorCode {
        SslError = 22,
        LostConnection = 102,
        NameResolutionError = 103,
        AddressInUseError = 105,
        InvalidStateError = 106, // it doesn't answer as a mail server does
        InvalidPortError = 107,
        OutOfMemoryError = 108,
        UnreachableError = 109,
    };

    SMTPSocket() = default;
    virtual ~SMTPSocket() { Close(); }
    SMTPSocket(const SMTPSocket &) = delete;
    SMTPSocket &operator=(const SMTPSocket &) = delete;

    QString Address;
    int Port = 0;
    QString Username, Password;   // without a name it doesn't log in
    QList<EmailMessage> Messages; // to be sent; one without recipients only tries whether the sender may send
    std::chrono::milliseconds patience = std::chrono::minutes(5); // for each answer

    void Connect();  // no more: who handles ConnectionEstablished decides how it goes on
    void SendMail(); // connects if need be, logs in, sends all messages and hangs up
    // The same with the oldest way to log in, which some servers take without offering it.
    void AuthLogin(const QString &name, const QString &password);
    void Close();

    Event<void(const QString &greeting)> ConnectionEstablished; // and secured, where it is to be
    Event<bool(int sent, int left)> SendProgress;               // bytes of a message; true ends it
    Event<void()>
        Completing; // the end of a message follows, after which it may arrive; Close() keeps it back
    Event<void(const EmailMessage &)> MessageSent;
    Event<void()> MailSent; // all of them; the socket is closed, as after both kinds of errors
    Event<void()> Error;
    // Refused by the server: the message, or the login when there is none yet.
    Event<void(int code, const QString &text, const EmailMessage &)> ServerError;

    int LastErrorCode = 0;
    QString LastErrorText; // of the connection, such as what is wrong with a certificate; may be empty

protected:
    struct Security {
        bool fromStart; // else with STARTTLS
        bool onlyTls12;
    };
    virtual std::optional<Security> security() const { return {}; }

private:
    friend class SMTPDialogue;
    SMTPDialogue *m_dialogue = nullptr; // it lives on until its own events have returned
};

// It never sends anything in the clear, and only to a server whose certificate is valid.
class SMTPSecureSocket : public SMTPSocket {
public:
    enum Mode { StartTls, Tls };
    enum Version { SslV2, SslV2V3, SslV3, TlsV1, TlsV1_1, TlsV1_2 }; // as they are stored

    // Those before TLS 1.2 aren't safe: they mean the best that both know.
    int ConnectionType = SslV2V3;
    int SMTPConnectionMode = StartTls;

protected:
    std::optional<Security> security() const override
    {
        return Security{SMTPConnectionMode == Tls, ConnectionType == TlsV1_2};
    }
};
