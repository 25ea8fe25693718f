// A file that is attached to a record. Its content lies in the database in pieces of a megabyte and is handed
// on piece by piece: it may be larger than the memory.
#pragma once

#include "persistence/lookup.h"

// What is empty lets everything through.
struct Anhangsuche {
    QDate von = {}, bis = {};                  // when it was added; both are needed
    QString name = {}, art = {}, notizen = {}; // contains it
    int bereich = 0;                           // the kind of its record, or one of its kinds of documents
    QString order = u"Hinzugefuegt"_s;

    Selection selection() const; // without the kind, which each table has elsewhere
};

class cAttachmentItem : public cDatabaseTable {
public:
    // What has become of it since its record was loaded.
    enum LIFECYCLE_FLAG {
        STORED,
        DELETE_STORED, // when its record is saved
        DELETE_NEW,
        NEW_FROM_FILE,
        INITIAL,
        NEW_EDITED,
        STORED_EDITED,
        DUPLICATE = 8,
    };

    using cDatabaseTable::cDatabaseTable;
    QString name; // of the file
    QString art;  // what kind of file it is
    qint64 groesse = 0;
    QDate hinzugefuegt;
    bool gesperrt = false; // can't be deleted
    QString notizen;
    cDBEntity::DB_ENTITY source = cDBEntity::UNBEKANNT; // of the record
    RowId source_id = 0;

    LIFECYCLE_FLAG lifecycleFLag = INITIAL;
    QString datei; // from which a new one gets its content

    const FieldTable &fields() const override;

    bool vorhanden() const { return lifecycleFLag == STORED || lifecycleFLag == STORED_EDITED; } // is stored
    bool isDeleted() const { return lifecycleFLag == DELETE_STORED || lifecycleFLag == DELETE_NEW; }
    void markDeleted(); // unless it is locked
    void markEdited();
    void markStored();

    // Each is false, with the reason in the list, when the content isn't whole or the user ends the work.
    using TakePiece = std::function<bool(const QByteArray &piece)>; // answers false when that failed
    bool readContent(const TakePiece &take, ErrorList &errors) const;
    bool LoadFile(const QString &target, ErrorList &errors) const;

    // In a folder of its own; empty after a failure.
    QString CreateFileFromChunkInTemporaryFolder(ErrorList &errors) const;

    // A new one with the same content, which is copied when it is saved.
    cAttachmentItem DuplicateItem(ErrorList &errors) const;
    // A new one before its record is saved, so that others can write in between: it belongs to no record yet.
    bool StoreAhead(ErrorList &errors);
    static inline qint64 longestTurn = 500; // ms, until they can
    bool isAhead() const { return m_isAhead; }
    bool isLarge() const;                                        // takes more than a piece
    bool UpdateSource(RowId newSource, ErrorList &errors) const; // moves the stored one to another record

    static std::vector<cAttachmentItem> GetList(const iQueryContext &context, ErrorList &errors,
                                                const Anhangsuche &search = {});
    static cMenuList CreateGruppeMenu(); // the kinds of records for a filter, "Alle" first

protected:
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
    bool NewInsertCascade(ErrorList &errors) override;
    bool NewDeleteCascade(ErrorList &errors) override;

private:
    bool insertContent(ErrorList &errors);

    RowId m_original = 0; // whose content a duplicate has
    bool m_isAhead = false;
};

// Those of a record, for count(), rowIds() and list() of persistence/lookup.h.
Selection attachedTo(cDBEntity::DB_ENTITY kind, RowId id);

// Whether a file of this size, a cAttachmentItem or cAttachmentAlias of any firm, is stored.
template <class Attachment>
bool FilesizeExists(const iQueryContext &context, qint64 size)
{
    return count(context, tableOf<Attachment>(context),
                 {.where = u"Groesse = ?"_s, .values = {size}, .ofAllFirms = true})
               .value_or(0) > 0;
}

// Deletes the files attached to the records of a kind whose identifiers a select finds, which may name its
// values "?1", "?2" and so on. Nothing is deleted when one of them is locked.
bool deleteAttachments(Database &database, ErrorList &errors, cDBEntity::DB_ENTITY kind,
                       const QString &select, const QVariantList &values);
