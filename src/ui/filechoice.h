// Lets the user choose a file or a folder.
#pragma once

#include "core/types.h"

#include <QStringList>
#include <functional>

struct FileQuestion {
    enum Kind { Open, Save, Create, Folder };

    Kind kind = Open;
    QString title;
    QString start;     // a folder, or the suggested file; without a folder where the last one lay
    QStringList kinds; // as "Text (*.txt *.csv)"; none: all files
};

// The path, or nothing. Only saving asks before it takes an existing file. Tests answer instead.
extern std::function<QString(const FileQuestion &)> chooseFile;
QString askForFile(const FileQuestion &question);                    // what it does in the program
extern std::function<QStringList(const FileQuestion &)> chooseFiles; // any number of them, to open
