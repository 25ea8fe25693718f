// A connection to a cubeSQL server, and to one of its databases. Besides SQL a server understands commands of
// its own through execute() and select(), with names in single quotes: "SHOW DATABASES", "BACKUP NOW 'x'".
//
// A link that breaks is renewed by itself between transactions. Within one, everything fails until it has
// ended: nothing is saved without what came before it.
#pragma once

#include "database/database.h"
#include "database/serverconnection.h"
#include "database/serverlink.h"

#include <QElapsedTimer>
#include <QTimer>

class CubeSQLServer : public Database {
public:
    explicit CubeSQLServer(const cCubeSQLServerConnection &connection);
    ~CubeSQLServer() override;

    const cCubeSQLServerConnection &connection() const { return m_connection; }
    QString name() const override { return m_connection.database; }

    bool connect(ErrorList &errors);      // logs in; no database is open yet
    bool openDatabase(ErrorList &errors); // that of the connection, when the server's version fits
    bool isConnected() const;             // as far as is known without asking it
    void close() override;

    // The server shows another certificate than before, or none: it may be somebody else who wants the
    // password. Only the user knows whether it is a new one. It takes the old one's place once it lets him
    // in.
    bool isStranger() const { return m_isStranger; }
    void acceptStranger() { m_acceptsStranger = true; }
    bool isSilent(); // whether a stranger is no server that has changed, but one that answers nothing
    QString certificateKey() const; // of the setting that remembers what it has shown

    // For the database that is worked on, once it is open.
    void keepAlive();
    bool isReady(); // asks the server when it has been silent
    QDateTime lastReconnect;
    int patience = 20; // s without an answer; some more show whether the link is lost

    // What follows "UPLOAD DATABASE" and "DOWNLOAD DATABASE".
    bool sendChunk(const QByteArray &chunk);
    bool sendEndOfChunks();
    std::optional<QByteArray> receiveChunk(); // empty at the end, nothing after an error
    void giveUpTransfer();

    bool isOpen() const override { return m_isOpen; }
    Statement prepare(const QString &sql) override;
    RowId lastRowId() const override { return m_lastRowId; }
    qint64 changedRows() const override { return m_changedRows; }
    std::optional<qint64> writtenByOthers() override;
    bool isInPlace() override { return true; } // the server looks after that
    std::shared_ptr<Database> openAgain(ErrorList &errors) const override;
    void interrupt() override;
    void useIn(QThread &thread) override;

protected:
    QString quotedPlace() const override;
    bool hasTransaction() const override { return m_hasTransaction && isConnected(); }
    bool beginWriting() override;
    int schemaAtBegin() override { return m_schemaAtBegin; }

private:
    friend class ServerStatement;
    using Requests = QList<ServerRequest>;
    using Answers = QList<ServerAnswer>;

    bool reach(ErrorList &errors);
    bool startTls(ErrorList &errors);
    bool useDatabase(ErrorList &errors);

    bool perform(ServerStatement &statement);
    bool deliver(const ServerStatement &statement, Requests &requests, Answers &answers);
    bool isUnknown(const ServerStatement &statement);
    bool asksForSchema(const ServerStatement &statement) const;
    Requests requestsFor(const ServerStatement &statement);
    bool exchange(const Requests &requests, Answers &answers);
    std::optional<ServerAnswer> receive();
    bool receiveRows(ServerAnswer part, ServerRows &rows);
    bool finish(const ServerStatement &statement, bool done);
    bool wasSaved();
    bool learnHabits(ErrorList &errors);
    bool lose(int code);

    cCubeSQLServerConnection m_connection;
    std::unique_ptr<ServerLink> m_link;
    bool m_isStranger = false, m_acceptsStranger = false;
    bool m_isOpen = false;
    std::unique_ptr<QTimer> m_ping; // only while it is kept alive
    QElapsedTimer m_silence;

    bool m_hasTransaction = false;
    int m_schemaAtBegin = 0;
    // What other servers may not do.
    bool m_knowsHabits = false, m_knowsGerman = true, m_hasSavepoints = true;
    bool m_takesManyAtOnce = false; // until it is tried
    QString m_begin = u"BEGIN IMMEDIATE"_s;

    QString m_prepared;        // the one statement that the server keeps
    Requests m_ahead;          // sent together with the next statement
    const QString m_markKey;   // of this client's row, and what stands there, both as they stand in SQL:
    QString m_mark;            // of the last transaction that wrote something; see wasSaved()
    bool m_pieceComes = false; // without being asked for
    RowId m_lastRowId = 0;
    qint64 m_changedRows = 0;

    qint64 m_connections = 0;
    std::optional<qint64> m_written; // until the program is back in its event loop
    QStringList m_locks;             // as they were asked for
};
