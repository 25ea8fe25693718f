// One client of the server, from its first byte until it is gone; in a thread of its own.
#pragma once

#include "database/serverlink.h"
#include "database/transaction.h"
#include "databaseserver/folder.h"

#include <QElapsedTimer>
#include <QFile>
#include <QSslConfiguration>
#include <atomic>

class ServedClient {
public:
    ServedClient(int socket, ServedFolder &folder, const QSslConfiguration &tls)
        : m_socket(socket),
          m_folder(folder),
          m_tls(tls)
    {
    }
    ~ServedClient();

    void serve();

    // For other threads.
    bool isLoggedIn() const { return m_isLoggedIn; }
    bool isBrokenOff() const { return m_isBrokenOff; }
    void breakOff();

private:
    using Answer = ServerAnswer;

    bool letIn();
    void release();
    std::optional<Answer> answerTo(const ServerRequest &request);
    Answer failure() const;

    // SQL
    Answer run(const QString &sql, bool withRows);
    Statement prepare(const QString &sql);
    std::optional<Answer> control(const QString &sql);
    Answer begin();
    Answer end(bool committing);
    Answer bind(const ServerRequest &request);
    Answer runPrepared(bool withRows);
    Answer result(Statement &statement, bool withRows);
    void guard();
    static int authorize(void *client, int action, const char *what, const char *value, const char *database,
                         const char *within);
    bool isGone() const;
    bool waitForOthers(int rounds);

    // Commands of the server
    std::optional<Answer> command(const QString &sql);
    Answer show(const QString &command, const QString &database) const;
    Answer change(const QString &command, const QStringList &texts);
    Answer use(const QString &database);

    // Whole databases
    Answer beginUpload(const QString &database);
    Answer takePiece(const QByteArray &piece);
    Answer endUpload();
    Answer beginDownload(const QString &database);
    Answer nextPiece();
    void dropTransfer();

    const int m_socket;
    ServedFolder &m_folder;
    const QSslConfiguration &m_tls;
    std::atomic<bool> m_isLoggedIn = false, m_isBrokenOff = false;
    std::optional<ServerLink> m_link; // belongs to the thread

    std::shared_ptr<Database> m_database;
    QString m_name;
    ErrorList m_errors;
    std::unique_ptr<Transaction> m_transaction;
    bool m_mayWriteStatistics = false; // the last statement
    std::unique_ptr<Statement> m_prepared;
    std::optional<Answer> m_bindFailure; // of the prepared one: it may not run without a value
    quint32 m_patience = 0;              // s, that the client waits for others
    QElapsedTimer m_waiting;

    QFile m_transfer;
    QString m_target; // of an upload
    bool m_isSending = false;
};
