// A server on the web, for tests without a network. It answers every request with the same status and body,
// and remembers the last path.
#pragma once

#include "core/types.h"

#include <QTcpServer>
#include <QTcpSocket>

struct WebServer : QTcpServer {
    QByteArray status = "200 OK", body, path;

    explicit WebServer(const QByteArray &body) : body(body)
    {
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, this, [this] {
            QTcpSocket *const socket = nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, this, [this, socket] {
                path = socket->readAll().split(' ').value(1);
                socket->write("HTTP/1.1 " + status +
                              "\r\nContent-Length: " + QByteArray::number(this->body.size()) +
                              "\r\nConnection: close\r\n\r\n" + this->body);
                socket->disconnectFromHost();
            });
        });
    }
    QString address() const { return u"http://127.0.0.1:%1"_s.arg(serverPort()); }
};
