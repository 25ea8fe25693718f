// Whole copies of a database while it is used: what it held at one moment, also when others save meanwhile.
#pragma once

#include "core/errors.h"

#include <QFile>
#include <memory>

class Database;
class Progress;

// A second connection that goes on seeing this moment.
std::shared_ptr<Database> openSnapshot(const Database &source, ErrorList &errors);

// The copy has the key of its source. It is checked before it takes its name, and only a complete one
// replaces a file of that name. The source itself is never replaced. The progress counts hundredths.
// The copy of a damaged database is refused, unless the caller asks to be told.
bool copyDatabase(const Database &source, const QString &target, ErrorList &errors, Progress &progress,
                  bool *damaged = nullptr);

// An empty file beside its target, in which one program at a time builds a database. What did not take its
// place goes, at the latest when the next one is built there.
class NewDatabaseFile {
public:
    // The open database is no target: there is no path then, and an error.
    NewDatabaseFile(const QString &target, const Database &open, ErrorList &errors);
    ~NewDatabaseFile();

    QString path() const { return m_file.isOpen() ? m_file.fileName() : QString(); }
    // When no connection to the file is open any more. An older file in its place is replaced when nobody
    // uses it, unless the place must be free.
    enum Place { Any, Free };
    bool takePlace(ErrorList &errors, Place place = Any);

private:
    QString m_target;
    QFile m_file; // open, as its lock ends with it
};

void removeDatabaseFile(const QString &path); // with its companions
