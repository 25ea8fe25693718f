// Who may log in to a server: a file in the hidden folder beside its databases, for its owner only.
#pragma once

#include "core/files.h"
#include "core/json.h"
#include "database/serverlink.h"

#include <QDir>
#include <sys/stat.h>
#include <unistd.h>

inline QString hiddenFolder(const QString &folder)
{
    return folder + u"/.server"_s;
}

// With what its databases are encrypted; see core/installation.h.
inline QString serverKeyFile(const QString &folder)
{
    return hiddenFolder(folder) + u"/Schluessel.json"_s;
}

inline QString accountsFile(const QString &folder)
{
    return hiddenFolder(folder) + u"/Konten.json"_s;
}

// Nothing when the file can't be read.
inline std::optional<serverProtocol::Accounts> readAccounts(const QString &folder, ErrorList &errors)
{
    serverProtocol::Accounts accounts;
    if (!QFile::exists(accountsFile(folder)))
        return accounts;
    const auto content = mFileSystem::ReadFile(accountsFile(folder), errors);
    const auto stored = content ? objectFromJson(QString::fromUtf8(*content)) : std::nullopt;
    if (!stored) {
        fail(errors, u"Die Datei '%1' ist nicht lesbar!"_s.arg(accountsFile(folder)));
        return {};
    }
    for (const auto &[user, password] : *stored)
        accounts[user] = QByteArray::fromHex(password.toByteArray());
    return accounts;
}

inline bool writeAccounts(const QString &folder, const serverProtocol::Accounts &accounts, ErrorList &errors)
{
    QDir().mkpath(hiddenFolder(folder));
    Dictionary stored;
    for (const auto &[name, bytes] : accounts)
        stored.set(name, QString::fromLatin1(bytes.toHex()));
    const QString path = accountsFile(folder);
    if (!mFileSystem::WriteFile(path, toJson(QVariant::fromValue(stored)).toUtf8(), errors,
                                mFileSystem::OnlyOwner))
        return false;
    struct stat owner; // of a server that is no user's own program
    if (geteuid() == 0 && stat(QFile::encodeName(folder).constData(), &owner) == 0) {
        for (const QString &own : {hiddenFolder(folder), path})
            lchown(QFile::encodeName(own).constData(), owner.st_uid, owner.st_gid);
    }
    return true;
}

inline bool addAccount(const QString &folder, const QString &user, const QString &password, ErrorList &errors)
{
    auto accounts = readAccounts(folder, errors);
    if (accounts)
        (*accounts)[user] = storedPassword(password);
    return accounts && writeAccounts(folder, *accounts, errors);
}

// Whoever is logged in stays until he closes the connection.
inline bool removeAccount(const QString &folder, const QString &user, ErrorList &errors)
{
    auto accounts = readAccounts(folder, errors);
    if (accounts && accounts->erase(user) == 0)
        return fail(errors, u"Der Server kennt niemanden, der '%1' heißt!"_s.arg(user));
    return accounts && writeAccounts(folder, *accounts, errors);
}
