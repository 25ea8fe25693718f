#include "core/savedlocation.h"

#include <QDirIterator>
#include <QFileInfo>
#include <sys/stat.h>

namespace {

// The device and the place on it: they stay when the name changes.
QByteArray identityOf(const QString &path)
{
    struct stat item;
    if (stat(path.toUtf8().constData(), &item) != 0)
        return {};
    return QByteArray::number(quint64(item.st_dev)) + ':' + QByteArray::number(quint64(item.st_ino));
}

QString findBelow(const QString &folder, const QByteArray &identity, int &patience)
{
    QDirIterator items(folder, QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot,
                       QDirIterator::Subdirectories);
    while (items.hasNext() && patience-- > 0) {
        const QString path = items.next();
        if (identityOf(path) == identity)
            return path;
    }
    return {};
}

} // namespace

QByteArray mFileSystem::GetSaveInfo(const QString &path)
{
    return path.isEmpty() ? QByteArray()
                          : identityOf(path) + ' ' + QFileInfo(path).absoluteFilePath().toUtf8();
}

QString mFileSystem::FromSaveInfo(const QByteArray &saved)
{
    const qsizetype gap = saved.indexOf(' ');
    const QString path = QString::fromUtf8(saved.mid(gap + 1));
    if (gap < 0 || QFileInfo::exists(path))
        return gap < 0 ? QString() : path;
    const QByteArray identity = saved.left(gap);
    if (identity.isEmpty())
        return {};
    // In the old folder, then around it.
    int patience = 20000;
    QString folder = QFileInfo(path).path();
    for (int i = 0; i < 3 && folder != u"/"; ++i, folder = QFileInfo(folder).path()) {
        const QString found = QFileInfo::exists(folder) ? findBelow(folder, identity, patience) : QString();
        if (!found.isEmpty())
            return found;
    }
    return {};
}

QString mFileSystem::GetSaveInfoText(const QString &path)
{
    constexpr int lineLength = 76;
    QString text = QString::fromLatin1(GetSaveInfo(path).toBase64());
    for (qsizetype end = lineLength; end < text.size(); end += lineLength + 1)
        text.insert(end, u'\n');
    return text;
}

QString mFileSystem::FromSaveInfoText(const QString &text)
{
    return FromSaveInfo(QByteArray::fromBase64(text.toLatin1()));
}
