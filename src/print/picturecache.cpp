#include "print/picturecache.h"

#include "business/masterdata/media.h"
#include "core/programfolders.h"

#include <QCache>
#include <QFile>

static QCache<QString, QImage> pictureCache; // costs are kilobytes

static qsizetype availableMemory()
{
    QFile file(u"/proc/meminfo"_s);
    if (file.open(QIODevice::ReadOnly))
        while (!file.atEnd())
            if (const QByteArray line = file.readLine(); line.startsWith("MemAvailable:"))
                return line.mid(13, line.indexOf("kB") - 13).trimmed().toLongLong();
    return 1024 * 1024;
}

static QImage pictureInFolder(const QString &name)
{
    const QString path = pictureFolder() + u'/' + name;
    return name.contains(u'/') || !QFile::exists(path) ? QImage() : mGlobalFunctions::OpenPicture(path);
}

static QImage loadPicture(const iQueryContext &context, const QString &name)
{
    if (name.startsWith(u'*'))
        return cMedia::AttachmentGetPicture(context, name.mid(1).toLongLong());
    ErrorList unread;
    const auto media = byKey<cMedia>(context, unread, name);
    const QImage picture = media ? media->GetGrafik() : QImage();
    return picture.isNull() ? pictureInFolder(name) : picture;
}

QImage GetPictureViaCache(const iQueryContext &context, const QString &name)
{
    if (name.isEmpty())
        return {};
    const QString key = QString::number(context.GetFirmaID()) + u' ' + name;
    if (const QImage *cached = pictureCache.object(key))
        return *cached;
    pictureCache.setMaxCost(availableMemory() / 2);
    const QImage picture = loadPicture(context, name);
    if (!picture.isNull())
        pictureCache.insert(key, new QImage(picture), picture.sizeInBytes() / 1024 + 1);
    return picture;
}

void ResetPictureCache()
{
    pictureCache.clear();
}
