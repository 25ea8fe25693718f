// The system gives up a program's locks on a file as soon as any part of it closes that file: a dialog that
// looked for its kind, or whoever copied it. The locks of the databases therefore belong to handles of their
// own.
#pragma once

#include <QFile>
#include <memory>

void keepFileLocks(); // before a database is opened

// The file of a database, which nobody else can use as long as it lives; nothing while somebody does.
std::unique_ptr<QFile> openAlone(const QString &path);

// For the program that writes it, until the file is closed; false when another one does.
bool reserve(QFile &file);
