#include "database/networkfolder.h"

#include <QCryptographicHash>
#include <QFileInfo>
#include <QStandardPaths>
#include <QStorageInfo>

static QByteArray kindOfFolder(const QString &file)
{
    return QStorageInfo(QFileInfo(file).canonicalFilePath()).fileSystemType();
}

static bool isOfWindows(const QByteArray &kind)
{
    return kind == "cifs" || kind == "smb3";
}

bool isOnNetwork(const QString &file)
{
    static const QByteArrayList others{"nfs", "nfs4", "9p", "ceph", "afs", "virtiofs", "vboxsf", "fuse"};
    const QByteArray kind = kindOfFolder(file);
    // What passes on another folder may do so over a network. Only "fuseblk" is a disk.
    return isOfWindows(kind) || others.contains(kind) || kind.startsWith("fuse.");
}

bool isOfFileManager(const QString &folder)
{
    return kindOfFolder(folder) == "fuse.gvfsd-fuse";
}

static QString standInFor(const QString &file)
{
    const QByteArray path = QFileInfo(file).canonicalFilePath().toUtf8();
    return QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + u"/reisekosten-"_s +
           QString::fromLatin1(QCryptographicHash::hash(path, QCryptographicHash::Sha256).toHex());
}

QString lockFileOf(const QString &file)
{
    return isOfWindows(kindOfFolder(file)) ? standInFor(file) : file;
}

QString memoryFileOf(const QString &database)
{
    return (isOnNetwork(database) ? standInFor(database) : database) + u"-shm"_s;
}
