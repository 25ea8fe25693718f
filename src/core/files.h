// Files and folders, by path; an empty path is none. Links are handled themselves, never what they point to.
#pragma once

#include "core/errors.h"

#include <QFile>
#include <QSaveFile>
#include <memory>
#include <optional>

namespace mFileSystem {

// Where this user's settings and keys lie; made where it is missing.
QString supportFolder();

// A file that takes its place, and that of an older one, when commit() succeeds.
class NewFile : public QSaveFile {
public:
    using QSaveFile::QSaveFile;
    // The toolkit doesn't tell when the last few thousand bytes no longer fit on the disk.
    bool commit() { return flush() && QSaveFile::commit(); }
};
std::unique_ptr<NewFile> CreateBinaryFile(const QString &path, ErrorList &errors);
std::unique_ptr<QFile> OpenBinaryFile(const QString &path, bool writable, ErrorList &errors);

// Whole contents in one step.
enum Readers { AsUsual, OnlyOwner };
bool WriteFile(const QString &path, const QByteArray &content, ErrorList &errors, Readers readers = AsUsual);
std::optional<QByteArray> ReadFile(const QString &path, ErrorList &errors);

// An existing target is replaced only by a complete copy.
bool CopyFile(const QString &source, const QString &folder, ErrorList &errors, bool overwrite = false);
bool CopyFileWithRename(const QString &source, const QString &folder, const QString &newName,
                        ErrorList &errors, bool overwrite = false);

// The innermost of nested folders, which are made where they are missing; empty after a failure.
QString CreateFolder(const QString &base, ErrorList &errors, const QStringList &names);

// A free name in a folder, as "Bericht 2.pdf"; nothing is created.
QString CreateFolderItem(QString name, const QString &folder);
void ReplaceInvalidFilenameChar(QString &name, const QString &replacement);
// The name in a folder of its own that only this user can read and that goes with the program.
QString CreateTemporaryItem(const QString &name);
// The last part of a name that was stored with a folder or with line ends.
QString PlainFileName(QString name);

QString GetFileNameExtension(const QString &path); // of an existing file
QString GetFileNameWithoutExtension(const QString &path);
QString NativePathWithoutFilename(const QString &path);

bool IsFolderWriteble(const QString &folder, ErrorList &errors);

bool DeleteFile(const QString &path, ErrorList &errors); // or an empty folder
bool DeleteFileOrFolder(const QString &path, ErrorList &errors);
int DeleteEntireFolder(const QString &folder, bool continueAfterErrors); // 0, or the first error code

} // namespace mFileSystem
