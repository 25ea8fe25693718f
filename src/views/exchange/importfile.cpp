#include "views/exchange/importfile.h"

#include "core/files.h"
#include "core/programfolders.h"

#include <QDir>

static QDir folderOf(const cImport &definition)
{
    const bool exists = QDir::isAbsolutePath(definition.ordner) && QFileInfo(definition.ordner).isDir();
    return exists ? definition.ordner : documentsFolder();
}

QString storedImportFile(const cImport &definition)
{
    if (definition.datei.isEmpty())
        return {};
    const QString file = folderOf(definition).filePath(mFileSystem::PlainFileName(definition.datei));
    return QFileInfo(file).isFile() ? file : QString();
}

QString chooseImportFile(const cImport &definition)
{
    const QString stored = storedImportFile(definition);
    if (!stored.isEmpty())
        return stored;
    FileQuestion question = whichImportFile;
    question.start = folderOf(definition).path() + u'/';
    return chooseFile(question);
}
