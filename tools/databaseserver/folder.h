// The databases that a server gives to its clients, and what they share: used by many threads at once.
#pragma once

#include "serveraccounts.h"

#include <QMutex>

class Database;

class ServedFolder {
public:
    explicit ServedFolder(const QString &path);

    QStringList databases() const;
    // Only a name that the folder itself lists leads to a file; else it is empty.
    QString pathOf(const QString &database) const;
    bool isEncrypted(const QString &database) const;
    std::optional<serverProtocol::Accounts> accounts(ErrorList &errors) const
    {
        return readAccounts(m_path, errors);
    }

    // The computer doesn't know with what an office encrypts its databases.
    bool useKey(const QString &key, const QString &database, ErrorList &errors);
    bool remove(const QString &database, ErrorList &errors);

    // What was saved last lies beside a database until its last user has gone. When several go at once, none
    // of them is the last, so each calls this afterwards.
    void writeBack(const QString &database);

    bool backUp(const QString &database, ErrorList &errors);
    void backUpDaily(); // those that have no copy of today yet; and makes room when the disk gets full

    // A file that nobody sees, for a database that comes or goes.
    QString temporaryFile() const;
    bool add(const QString &file, const QString &database, ErrorList &errors);

    // Rows that one client works on, until it unlocks them or is gone.
    bool lock(const QString &row, const void *client);
    bool unlock(const QString &row, const void *client);
    void unlockAll(const void *client);

private:
    const QString m_path;
    QMutex m_keyMutex, m_backupMutex, m_locksMutex, m_lastUserMutex;
    std::map<QString, const void *> m_locks;
};
