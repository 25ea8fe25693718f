#include "views/exchange/importfile.h"

#include "core/files.h"
#include "core/programfolders.h"
#include "persistence/writableplace.h"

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

// What goes into the archive leaves its place: the database may name any file, and the user decides.
QString chooseImportFile(const cImport &definition)
{
    const QString stored = storedImportFile(definition);
    if (!stored.isEmpty() && (!definition.archivieren || isTrustedPlace(stored)))
        return stored;
    FileQuestion question = whichImportFile;
    question.start = stored.isEmpty() ? folderOf(definition).path() + u'/' : stored;
    const QString chosen = chooseFile(question);
    if (!chosen.isEmpty())
        trustFolder(QFileInfo(chosen).path());
    return chosen;
}
