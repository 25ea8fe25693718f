// The bank that publishes reference rates, for tests without a network.
#pragma once

#include "core/userpreferences.h"

#include <QTcpServer>
#include <QTcpSocket>

inline const QByteArray ratesDocument = R"(<?xml version="1.0" encoding="UTF-8"?>
<Envelope><subject>Reference rates</subject><Sender><name>Bank</name></Sender><Cube>
<Cube time='2024-03-18'><Cube currency='USD' rate='1.0950'/><Cube currency='CHF' rate='0.9400'/></Cube>
<Cube time='2024-03-15'><Cube currency='USD' rate='1.0900'/></Cube>
</Cube></Envelope>)";

// Answers every request with the same status and body, and remembers the last path.
struct RateServer : QTcpServer {
    QByteArray status = "200 OK", body = ratesDocument, path;

    RateServer()
    {
        listen(QHostAddress::LocalHost);
        pListUser()->SetString(u"KursServer"_s, u"http://127.0.0.1:%1"_s.arg(serverPort()));
        connect(this, &QTcpServer::newConnection, this, [this] {
            QTcpSocket *const socket = nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, this, [this, socket] {
                path = socket->readAll().split(' ').value(1);
                socket->write("HTTP/1.1 " + status + "\r\nContent-Length: " +
                              QByteArray::number(body.size()) + "\r\nConnection: close\r\n\r\n" + body);
                socket->disconnectFromHost();
            });
        });
    }
    ~RateServer() override { pListUser()->Clear(u"KursServer"_s); }
};
