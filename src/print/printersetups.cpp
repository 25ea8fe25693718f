#include "print/printersetups.h"

#include "core/files.h"

#include <QDir>

int mPrint::DeletePrinterSetups()
{
    QDir folder(mFileSystem::supportFolder());
    int deleted = 0;
    for (const QString &name : folder.entryList({u"pSetup_*"_s}, QDir::Files))
        deleted += folder.remove(name);
    return deleted;
}
