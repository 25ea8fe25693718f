#include "views/exchange/exportfile.h"

#include "core/files.h"
#include "core/programfolders.h"
#include "persistence/writableplace.h"
#include "ui/copy.h"
#include "ui/filechoice.h"

#include <QDir>

static QStringList kindsFor(const QString &file)
{
    const QString suffix = QFileInfo(file).suffix();
    return suffix.isEmpty() ? exportFileKinds
                            : exportFileKinds.filter(u"*."_s + suffix + u')', Qt::CaseInsensitive);
}

QString chooseExportFile(const cExport &definition)
{
    const bool hasName = !definition.datei.isEmpty();
    const QString name = hasName ? mFileSystem::PlainFileName(definition.datei) : QString();
    const bool hasFolder = QDir::isAbsolutePath(definition.ordner) && QFileInfo(definition.ordner).isDir() &&
                           !isHiddenPlace(definition.ordner);
    const QDir folder(hasFolder ? definition.ordner : documentsFolder());
    const QFileInfo file(folder.filePath(name));
    const bool isWritable = QFileInfo(folder.path()).isWritable() && (!file.exists() || file.isWritable());
    if (hasFolder && hasName && !file.isDir() && isWritable && mayWriteTo(file.filePath())) {
        const QString question =
            u"Die vorhandene Datei '%1' wird ersetzt!"_s.arg(QDir::toNativeSeparators(file.filePath()));
        const bool isAgreed = !file.exists() || CopyConflicts().ask(question) == CopyConflicts::Replace;
        return isAgreed ? file.filePath() : QString();
    }
    QString suggested = hasName ? name : definition.name;
    mFileSystem::ReplaceInvalidFilenameChar(suggested, u"_"_s);
    const QString chosen = chooseFile({.kind = FileQuestion::Save,
                                       .title = u"Bitte geben Sie die Exportdatei an ..."_s,
                                       .start = folder.filePath(suggested),
                                       .kinds = kindsFor(name)});
    if (!chosen.isEmpty())
        trustFolder(QFileInfo(chosen).path());
    return chosen;
}
