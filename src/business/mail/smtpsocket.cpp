#include "business/mail/smtpsocket.h"

#include "core/log.h"
#include "core/text.h"

#include <QSslSocket>
#include <QTimer>
#include <algorithm>

// One connection. Each command names what follows when the server agrees.
class SMTPDialogue : public QObject {
public:
    explicit SMTPDialogue(SMTPSocket &owner);
    void send(bool withAuthLogin); // as soon as the server is ready
    void end();

private:
    struct Reply {
        int code = 0;
        QStringList lines;
        qint64 size = 0;
    };
    using Step = void (SMTPDialogue::*)(const Reply &);

    void open();
    void ask(const QByteArray &command, Step next, int kind = 2);
    void expect(Step next, int kind = 2); // a reply whose code begins with this digit
    void read();
    void answer(const Reply &reply);
    void fail(int code, const QString &text = {});
    void refused(const Reply &reply);

    void greeted(const Reply &reply);
    void introduce();
    void introduced(const Reply &reply);
    void secure(const Reply &reply);
    void establish();
    bool offers(const QString &extension, const QString &way = {}) const;

    void logIn();
    void sendName(const Reply &reply);
    void sendPassword(const Reply &reply);

    void nextMessage(const Reply &reply);
    void senderAccepted(const Reply &reply);
    void nextRecipient(const Reply &reply);
    void startContent(const Reply &reply);
    void sendPiece();
    void delivered(const Reply &reply);

    SMTPSocket *m_owner; // nothing once it is over
    const std::optional<SMTPSocket::Security> m_security;
    QSslSocket m_socket;
    QTimer m_patience;

    Step m_next = &SMTPDialogue::greeted; // none while the server waits for a command
    int m_kind = 2;
    Reply m_reply; // as far as it has come
    QString m_greeting;
    QStringList m_offers;
    bool m_send = false, m_authLogin = false;

    EmailMessage m_message;
    QStringList m_recipients; // still to be named
    QString m_recipient;      // the server is asked about
    QByteArray m_content;
    qsizetype m_given = 0, m_sent = 0; // to the socket, by the socket
};

constexpr char endOfMessage[] = ".\r\n";
constexpr qint64 longestReply = 100000; // no server has so much to say

static int codeOf(QAbstractSocket::SocketError error)
{
    switch (error) {
    case QAbstractSocket::HostNotFoundError:
        return SMTPSocket::NameResolutionError;
    case QAbstractSocket::ConnectionRefusedError:
    case QAbstractSocket::NetworkError:
        return SMTPSocket::UnreachableError;
    case QAbstractSocket::AddressInUseError:
        return SMTPSocket::AddressInUseError;
    case QAbstractSocket::SocketResourceError:
        return SMTPSocket::OutOfMemoryError;
    case QAbstractSocket::SslHandshakeFailedError:
    case QAbstractSocket::SslInternalError:
        return SMTPSocket::SslError;
    default:
        return SMTPSocket::LostConnection;
    }
}

SMTPDialogue::SMTPDialogue(SMTPSocket &owner) : m_owner(&owner), m_security(owner.security())
{
    m_socket.setReadBufferSize(longestReply + 1);
    m_patience.setSingleShot(true);
    m_patience.setInterval(owner.patience);
    m_patience.callOnTimeout(this, [this] { fail(SMTPSocket::LostConnection); });
    connect(&m_socket, &QSslSocket::readyRead, this, &SMTPDialogue::read);
    connect(&m_socket, &QSslSocket::bytesWritten, this, &SMTPDialogue::sendPiece);
    connect(&m_socket, &QSslSocket::encryptedBytesWritten, this, &SMTPDialogue::sendPiece);
    connect(&m_socket, &QSslSocket::errorOccurred, this, [this](QAbstractSocket::SocketError error) {
        read(); // the server may have said why
        if (m_owner)
            systemLog(LogNotice, u"%1: %2"_s.arg(m_owner->Address, m_socket.errorString()));
        fail(codeOf(error), m_socket.errorString());
    });
    connect(&m_socket, &QSslSocket::encrypted, this, [this] {
        if (!m_security->fromStart) // else it greets now
            introduce();
    });

    QTimer::singleShot(0, this, &SMTPDialogue::open); // no event comes before the caller is ready for it
}

void SMTPDialogue::open()
{
    if (!m_owner)
        return;
    const auto port = quint16(m_owner->Port);
    if (port == 0 || port != m_owner->Port)
        return fail(SMTPSocket::InvalidPortError);
    m_patience.start();
    m_socket.setPeerVerifyName(m_owner->Address);
    if (m_security && m_security->onlyTls12)
        m_socket.setProtocol(QSsl::TlsV1_2);
    if (m_security && m_security->fromStart)
        m_socket.connectToHostEncrypted(m_owner->Address, port);
    else
        m_socket.connectToHost(m_owner->Address, port);
}

void SMTPDialogue::end()
{
    m_owner->m_dialogue = nullptr;
    m_owner = nullptr;
    m_patience.stop();
    m_socket.disconnect(this);
    if (!m_next && m_socket.state() == QAbstractSocket::ConnectedState) {
        m_socket.write("QUIT\r\n");
        m_socket.flush();
    }
    deleteLater();
}

// Commands and replies

void SMTPDialogue::ask(const QByteArray &command, Step next, int kind)
{
    expect(next, kind);
    m_socket.write(command + "\r\n");
}

void SMTPDialogue::expect(Step next, int kind)
{
    m_next = next;
    m_kind = kind;
    m_patience.start();
}

void SMTPDialogue::read()
{
    while (m_owner) {
        if (m_reply.size + m_socket.bytesAvailable() > longestReply)
            return fail(SMTPSocket::InvalidStateError);
        if (!m_socket.canReadLine())
            return;
        const QByteArray line = m_socket.readLine().trimmed();
        m_reply.size += line.size();
        m_reply.code = line.left(3).toInt();
        m_reply.lines << QString::fromUtf8(line.mid(4));
        if (line.mid(3, 1) != "-") // else there is more
            answer(std::exchange(m_reply, {}));
    }
}

void SMTPDialogue::answer(const Reply &reply)
{
    const Step next = std::exchange(m_next, nullptr);
    if (reply.code >= 400 && reply.code < 600)
        refused(reply);
    else if (!next || reply.code / 100 != m_kind)
        fail(SMTPSocket::InvalidStateError);
    else
        (this->*next)(reply);
}

void SMTPDialogue::fail(int code, const QString &text)
{
    SMTPSocket *const owner = m_owner;
    if (!owner)
        return;
    end();
    owner->LastErrorCode = code;
    owner->LastErrorText = text;
    owner->Error();
}

void SMTPDialogue::refused(const Reply &reply)
{
    QString text = reply.lines.join(u' ');
    if (!containsText(text, m_recipient))
        text.prepend(m_recipient + u": "_s);
    SMTPSocket *const owner = m_owner;
    end();
    owner->ServerError(reply.code, text, m_message);
}

// Connection and login

void SMTPDialogue::greeted(const Reply &reply)
{
    m_greeting = reply.lines.join(u' ');
    introduce();
}

void SMTPDialogue::introduce()
{
    const QHostAddress own = m_socket.localAddress();
    const QByteArray kind = own.protocol() == QAbstractSocket::IPv6Protocol ? "IPv6:" : "";
    ask("EHLO [" + kind + own.toString().toLatin1() + ']', &SMTPDialogue::introduced);
}

void SMTPDialogue::introduced(const Reply &reply)
{
    m_offers = reply.lines.mid(1);
    if (!m_security || m_socket.isEncrypted())
        establish();
    else if (offers(u"STARTTLS"_s))
        ask("STARTTLS", &SMTPDialogue::secure);
    else
        fail(SMTPSocket::SslError);
}

bool SMTPDialogue::offers(const QString &extension, const QString &way) const
{
    return std::ranges::any_of(m_offers, [&](const QString &line) {
        const QStringList words = line.toUpper().split(u' ');
        return words.first() == extension && (way.isEmpty() || words.contains(way));
    });
}

void SMTPDialogue::secure(const Reply &)
{
    // What stands behind the answer was slipped in by somebody who can't read what follows.
    if (m_socket.bytesAvailable() > 0)
        return fail(SMTPSocket::SslError);
    expect(&SMTPDialogue::introduced); // as before, once the connection is encrypted
    m_socket.startClientEncryption();
}

void SMTPDialogue::establish()
{
    m_patience.stop();
    m_owner->ConnectionEstablished(m_greeting);
    if (m_owner && m_send && !m_next)
        logIn();
}

void SMTPDialogue::send(bool withAuthLogin)
{
    if (std::exchange(m_send, true))
        return;
    m_authLogin = withAuthLogin;
    if (!m_next)
        logIn();
}

void SMTPDialogue::logIn()
{
    if (m_owner->Username.isEmpty())
        return nextMessage({});
    if (m_authLogin || !offers(u"AUTH"_s, u"PLAIN"_s))
        return ask("AUTH LOGIN", &SMTPDialogue::sendName, 3);
    const QString account = QChar() + m_owner->Username + QChar() + m_owner->Password;
    ask("AUTH PLAIN " + account.toUtf8().toBase64(), &SMTPDialogue::nextMessage);
}

void SMTPDialogue::sendName(const Reply &)
{
    ask(m_owner->Username.toUtf8().toBase64(), &SMTPDialogue::sendPassword, 3);
}

void SMTPDialogue::sendPassword(const Reply &)
{
    ask(m_owner->Password.toUtf8().toBase64(), &SMTPDialogue::nextMessage);
}

// Messages

void SMTPDialogue::nextMessage(const Reply &)
{
    SMTPSocket *const owner = m_owner;
    if (owner->Messages.isEmpty()) {
        end();
        owner->MailSent();
        return;
    }
    m_message = owner->Messages.takeFirst();
    m_recipients = m_message.recipients();
    // A line with nothing but a point ends the message, so one is put before every point that begins a line.
    m_content = m_message.source();
    m_content.replace("\r\n.", "\r\n..").append(endOfMessage);
    m_given = m_sent = 0;
    const QByteArray size = offers(u"SIZE"_s) ? " SIZE=" + QByteArray::number(m_content.size()) : "";
    ask("MAIL FROM:<" + m_message.sender().toUtf8() + '>' + size, &SMTPDialogue::senderAccepted);
}

void SMTPDialogue::senderAccepted(const Reply &reply)
{
    if (!m_recipients.isEmpty())
        return nextRecipient(reply);
    m_content.clear();
    ask("RSET", &SMTPDialogue::delivered);
}

// One who is refused stops the message for all: the others would get it again with the next attempt.
void SMTPDialogue::nextRecipient(const Reply &)
{
    if (m_recipients.isEmpty()) {
        m_recipient.clear();
        return ask("DATA", &SMTPDialogue::startContent, 3);
    }
    m_recipient = m_recipients.takeFirst();
    ask("RCPT TO:<" + m_recipient.toUtf8() + '>', &SMTPDialogue::nextRecipient);
}

void SMTPDialogue::startContent(const Reply &)
{
    expect(&SMTPDialogue::delivered);
    sendPiece();
}

// The next one when the last has gone. The end of the message is one of its own.
void SMTPDialogue::sendPiece()
{
    constexpr qsizetype pieceSize = 65536;
    if (m_next != &SMTPDialogue::delivered || m_sent == m_content.size() || m_socket.bytesToWrite() > 0 ||
        m_socket.encryptedBytesToWrite() > 0)
        return;
    const qsizetype gone = m_given - std::exchange(m_sent, m_given);
    const bool stop = gone > 0 && m_owner->SendProgress(int(gone), int(m_content.size() - m_sent));
    if (stop && m_owner)
        end();
    if (!m_owner || m_given == m_content.size())
        return;
    const qsizetype left = m_content.size() - qsizetype(qstrlen(endOfMessage)) - m_given;
    if (left == 0)
        m_owner->Completing();
    if (!m_owner)
        return;
    const QByteArray piece = m_content.mid(m_given, left == 0 ? pieceSize : std::min(left, pieceSize));
    m_given += piece.size();
    m_patience.start();
    m_socket.write(piece);
}

void SMTPDialogue::delivered(const Reply &)
{
    if (m_given < m_content.size())
        return fail(SMTPSocket::InvalidStateError);
    m_owner->MessageSent(m_message);
    if (m_owner)
        nextMessage({});
}

void SMTPSocket::Connect()
{
    Close();
    m_dialogue = new SMTPDialogue(*this);
}

void SMTPSocket::SendMail()
{
    if (!m_dialogue)
        Connect();
    m_dialogue->send(false);
}

void SMTPSocket::AuthLogin(const QString &name, const QString &password)
{
    Username = name;
    Password = password;
    if (!m_dialogue)
        Connect();
    m_dialogue->send(true);
}

void SMTPSocket::Close()
{
    if (m_dialogue)
        m_dialogue->end();
}
