// Whole copies of a database while it is used: what it held at one moment, also when others save meanwhile.
#pragma once

#include "core/errors.h"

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

// A database file that is built under a temporary name beside its target. What did not take its place goes.
class NewDatabaseFile {
public:
    // The open database is no target: there is no path then, and an error.
    NewDatabaseFile(const QString &target, const Database &open, ErrorList &errors);
    ~NewDatabaseFile();

    QString path() const { return m_path; }
    bool takePlace(ErrorList &errors); // when no connection to the file is open any more

private:
    QString m_target, m_path;
};

void removeDatabaseFile(const QString &path); // with its companions
