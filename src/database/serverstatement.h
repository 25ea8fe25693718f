// A statement for a server: its values and its SQL go there together when the first row is asked for, and all
// rows come back at once. Behind the last one it is ready for the next values.
#pragma once

#include "database/serverprotocol.h"

#include <QVariant>

class CubeSQLServer;

class ServerStatement {
public:
    ServerStatement(CubeSQLServer &server, const QString &sql);

    void bind(int parameter, serverProtocol::ValueType type, const QByteArray &value);
    void bind(int parameter, qint64 value);
    void bind(int parameter, double value);

    bool writes() const { return m_writes; }
    bool wasSent() const { return m_wasSent; }
    bool next(bool &ok);
    void reset() { m_wasSent = false; }

    const ServerRows &rows() const { return m_rows; }
    qint64 integer(int column) const;
    double number(int column) const;
    QVariant value(int column) const;

private:
    friend class CubeSQLServer;
    struct Value {
        serverProtocol::ValueType type = serverProtocol::Null;
        QByteArray bytes;
    };

    CubeSQLServer &m_server;
    const QString m_sql, m_firstWord;
    const bool m_writes, m_asks; // for rows
    std::vector<Value> m_values;
    bool m_wasSent = false;
    ServerRows m_rows;
};
