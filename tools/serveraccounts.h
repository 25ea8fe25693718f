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

inline bool addAccount(const QString &folder, const QString &user, const QString &password, ErrorList &errors)
{
    auto accounts = readAccounts(folder, errors);
    if (!accounts || !QDir().mkpath(hiddenFolder(folder)))
        return false;
    (*accounts)[user] = storedPassword(password);
    Dictionary stored;
    for (const auto &[name, bytes] : *accounts)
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
