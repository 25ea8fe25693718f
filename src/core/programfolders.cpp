#include "core/programfolders.h"

#include "core/files.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QStandardPaths>

// In a packaged program they lie in "Resources" beside the folder of the executable, else with it.
static QString resourceFolder(const QString &name)
{
    const QString program = QCoreApplication::applicationDirPath();
    for (const QString &place : {program + u"/../Resources/"_s, program + u'/'}) {
        if (const QFileInfo folder(place + name); folder.isDir())
            return folder.canonicalFilePath();
    }
    return {};
}

QString templateFolder()
{
    return resourceFolder(u"Vorlagen"_s);
}

QString pictureFolder()
{
    return resourceFolder(u"Bilder"_s);
}

QString helpFolder()
{
    return resourceFolder(u"Hilfe"_s);
}

QString manualFolder()
{
    return resourceFolder(u"Dokumentation"_s);
}

QString documentsFolder()
{
    return QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
}

QString desktopFolder()
{
    return QStandardPaths::writableLocation(QStandardPaths::DesktopLocation);
}

QString UserDocSupportFolder()
{
    if (!QFileInfo(documentsFolder()).isDir())
        return {};
    ErrorList errors;
    return mFileSystem::CreateFolder(documentsFolder(), errors, {u"Verdanix"_s});
}
