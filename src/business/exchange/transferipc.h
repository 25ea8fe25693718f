// The connection to the accounting suite, another program on this computer. It gets one JSON array at a time
// and answers with arrays, late or in pieces.
//
//     cTransferIPC suite;
//     suite.HandleResponse = [](const std::optional<QVariantList> &answer) { … }; // nothing: it isn't JSON
//     suite.Connect();
//     suite.TransferData(u"[…]"_s);
#pragma once

#include "business/exchange/jsontexts.h"
#include "core/event.h"
#include "core/types.h"

#include <QLocalSocket>
#include <QVariant>

class cTransferIPC {
public:
    static QString suite();         // its name, which the edition says
    static QString GetSocketName(); // where it listens
    explicit cTransferIPC(const QString &path = GetSocketName());
    ~cTransferIPC();

    Event<void(const std::optional<QVariantList> &answer)> HandleResponse;
    Event<void()> SockConnected;
    Event<void()> HandleSockError; // also when a connection is lost; Connect() tries again

    void Connect(); // unless it is connected
    void Close();
    bool IsConnected() const { return m_socket.state() == QLocalSocket::ConnectedState; }
    const QString &GetLastErrorString() const { return m_error; } // empty until something fails

    void TransferData(const QString &json) { m_socket.write(json.toUtf8()); }

private:
    void read();
    void fail(QLocalSocket::LocalSocketError error);

    const QString m_path;
    QLocalSocket m_socket;
    JsonTexts m_answers;
    QString m_error;
};
