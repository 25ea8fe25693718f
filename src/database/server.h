// A connection to a cubeSQL server. There is no client for real ones: a server is a folder of this computer
// that the installation's settings name for the host. It holds the databases as files and "Server.json" with
// the accounts.
//
// Besides SQL the server understands its own commands through execute() and select(), with names in single
// quotes: "SHOW DATABASES", "USE DATABASE 'x'", "BACKUP NOW 'x'" and so on; see server.cpp.
#pragma once

#include "database/database.h"
#include "database/serverconnection.h"

#include <QFile>
#include <QLockFile>
#include <map>
#include <optional>

class CubeSQLServer : public Database {
public:
    explicit CubeSQLServer(const cCubeSQLServerConnection &connection) : m_connection(connection) {}
    ~CubeSQLServer() override;

    const cCubeSQLServerConnection &connection() const { return m_connection; }

    bool connect(ErrorList &errors); // logs in; no database is open yet
    bool isConnected() const { return !m_folder.isEmpty(); }
    bool openDatabase(ErrorList &errors); // that of the connection, when the server's version fits

    QDateTime lastReconnect; // none unless the link was lost

    // Its last error says that the server is gone.
    bool ReconnectRecommed() const;

    bool execute(const QString &sql, const QVariantList &values = {}) override;
    Rows select(const QString &sql, const QVariantList &values = {}) override;

    // What follows "UPLOAD DATABASE" and "DOWNLOAD DATABASE".
    bool sendChunk(const QByteArray &chunk);
    bool sendEndOfChunks();
    std::optional<QByteArray> receiveChunk(); // empty at the end, nothing after an error

    static bool addAccount(const QString &folder, const QString &user, const QString &password,
                           ErrorList &errors);

private:
    std::optional<Rows> answer(const QString &sql);
    Rows show(const QString &command, const QString &database);
    Rows change(const QString &command, const QStringList &texts);
    bool changeDatabase(const QString &command, const QString &name, const QString &key, ErrorList &errors);
    bool backUp(const QString &name, ErrorList &errors) const;
    bool beginUpload(const QString &name);
    bool beginDownload(const QString &name, ErrorList &errors);
    QString temporaryFile(const QString &database) const;
    void dropTransfer();
    bool lockRecord(const QString &record, bool unlock);
    Rows refuse(int code, const QString &message);

    cCubeSQLServerConnection m_connection;
    QString m_folder;
    QFile m_transfer; // what is being sent or received
    QString m_target; // of an upload
    std::map<QString, std::unique_ptr<QLockFile>> m_locks;
};
