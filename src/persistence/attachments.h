// The files attached to a record: the stored ones, once they are loaded, and what the user has changed since.
// They are saved and deleted with the record.
//
//     vehicle.attachments().AddFiles({path}, errors);
//     if (vehicle.Save(errors)) …
#pragma once

#include "persistence/attachmentitem.h"

#include <vector>

class cAttachments : public std::enable_shared_from_this<cAttachments> {
public:
    std::vector<cAttachmentItem> items; // also those that are marked as deleted, until they are saved

    bool LoadAttachmentItems(ErrorList &errors); // once; what was added before stays behind them
    void AddFiles(const QStringList &files, ErrorList &errors);
    void AddFile(const QString &file, bool locked); // of the program's own; a missing one is left out

    bool hasChanges() const; // that would be lost
    qsizetype Count() const; // as it will be when they are saved
    qint64 size() const;     // in bytes, of the loaded ones
    QString caption() const; // of the button that shows them: "Anhänge... [3]"

    cAttachments DuplicateAttachments(ErrorList &errors); // for a copy of the record

    // Without the record, which must be stored.
    bool SaveAttachmentItems(ErrorList &errors);
    // Before a transaction that saves them: what is large is written piece by piece, and belongs to no record
    // until then.
    bool StoreLargeItems(ErrorList &errors);

private:
    friend class cDatabaseTable;
    void CreateAttachedItemFromFile(const QString &file, bool locked);

    iQueryContext m_context;
    cDBEntity::DB_ENTITY m_source = cDBEntity::UNBEKANNT;
    RowId m_sourceId = 0;
    bool m_loaded = false;
};

// What a program that was killed has left of large files, as soon as nobody can be writing them any more.
void DeleteAbandonedItems(Database &database);

bool IsSourceAvailable(const iQueryContext &context, cDBEntity::DB_ENTITY kind, RowId id); // is stored

// Opens each with the program for its kind.
void LaunchItems(const std::vector<cAttachmentItem> &items);
