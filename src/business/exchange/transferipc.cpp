#include "business/exchange/transferipc.h"

#include "core/edition.h"
#include "core/json.h"

#include <QDir>
#include <QFileInfo>
#include <unistd.h>

QString cTransferIPC::suite()
{
    return edition() == Edition::Tollwick ? u"Tollwick Kontor"_s : u"Zephon Office"_s;
}

QString cTransferIPC::GetSocketName()
{
    const QString maker = edition() == Edition::Tollwick ? u"ch.tollwick."_s : u"de.verdanix."_s;
    return QDir::temp().filePath(maker + u"rksocket"_s);
}

cTransferIPC::cTransferIPC(const QString &path) : m_path(path)
{
    QObject::connect(&m_socket, &QLocalSocket::connected, &m_socket, [this] { SockConnected(); });
    QObject::connect(&m_socket, &QLocalSocket::readyRead, &m_socket, [this] { read(); });
    QObject::connect(&m_socket, &QLocalSocket::errorOccurred, &m_socket,
                     [this](QLocalSocket::LocalSocketError error) { fail(error); });
}

cTransferIPC::~cTransferIPC()
{
    Close();
}

// Others can put a socket into a shared folder for temporary files, and would get the bookings.
static bool isOfOthers(const QString &path)
{
    const QFileInfo file(path);
    return file.isSymLink() || (file.exists() && file.ownerId() != getuid());
}

void cTransferIPC::Connect()
{
    if (m_socket.state() != QLocalSocket::UnconnectedState)
        return;
    m_answers.clear();
    if (isOfOthers(m_path))
        fail(QLocalSocket::SocketAccessError);
    else
        m_socket.connectToServer(m_path);
}

void cTransferIPC::Close()
{
    const QSignalBlocker quietly(m_socket);
    m_socket.abort();
}

void cTransferIPC::read()
{
    m_answers.add(m_socket.readAll());
    while (const std::optional<QByteArray> text = m_answers.next()) {
        const std::optional<QVariant> answer = fromJson(QString::fromUtf8(*text));
        const bool isList = answer && answer->typeId() == QMetaType::QVariantList;
        HandleResponse(isList ? std::optional(answer->toList()) : std::nullopt);
    }
}

void cTransferIPC::fail(QLocalSocket::LocalSocketError error)
{
    static const QMap<QLocalSocket::LocalSocketError, QString> messages{
        {QLocalSocket::PeerClosedError, u"Die Verbindung wurde beendet (LostConnection)!"_s},
        {QLocalSocket::ServerNotFoundError,
         u"Das Socket-Objekt ist nicht vorhanden (NameResolutionError)!"_s},
        {QLocalSocket::ConnectionRefusedError,
         u"Das Socket-Objekt ist nicht vorhanden (NameResolutionError)!"_s},
        {QLocalSocket::SocketAccessError, u"Das Socket-Objekt wird bereits verwendet (AddressInUseError)!"_s},
        {QLocalSocket::OperationError, u"Ungültiger Socket-Status (InvalidStateError)!"_s},
        {QLocalSocket::SocketResourceError, u"Nicht genügend Speicher (OutOfMemoryError)!"_s},
    };
    if (m_socket.bytesAvailable() > 0)
        read(); // what came with the end
    Close();    // the socket itself would still call it connected
    m_error = messages.value(error, u"Unbekannter Fehler!"_s);
    HandleSockError();
}
