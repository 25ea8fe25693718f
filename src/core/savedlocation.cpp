#include "core/savedlocation.h"

#include <QDirIterator>
#include <QFileInfo>
#include <fcntl.h>
#include <sys/stat.h>

namespace {

// They stay when the name changes; the time of birth tells a later file in the same place on the disk.
QByteArray identityOf(const QString &path)
{
    struct statx item;
    if (statx(AT_FDCWD, path.toUtf8().constData(), 0, STATX_INO | STATX_BTIME, &item) != 0)
        return {};
    QByteArrayList numbers;
    for (const quint64 number :
         {quint64(item.stx_dev_major), quint64(item.stx_dev_minor), quint64(item.stx_ino),
          quint64(item.stx_btime.tv_sec), quint64(item.stx_btime.tv_nsec)})
        numbers << QByteArray::number(number);
    return numbers.join(':');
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
