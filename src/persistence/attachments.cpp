#include "persistence/attachments.h"

#include "core/filekind.h"
#include "core/openfile.h"
#include "core/session.h"

#include <QFileInfo>

bool cAttachments::LoadAttachmentItems(ErrorList &errors)
{
    if (m_loaded)
        return true;
    const qsizetype before = errors.size();
    std::vector<cAttachmentItem> stored =
        list<cAttachmentItem>(m_context, errors, attachedTo(m_source, m_sourceId));
    if (errors.size() > before)
        return false;
    std::erase_if(stored, [this](const cAttachmentItem &item) { // added and saved since
        return std::ranges::find(items, item.GetRowID(), &cAttachmentItem::GetRowID) != items.end();
    });
    for (cAttachmentItem &item : stored)
        item.markStored();
    items.insert(items.begin(), std::make_move_iterator(stored.begin()),
                 std::make_move_iterator(stored.end()));
    m_loaded = true;
    return true;
}

// Why a file can't be attached; empty when it can.
static QString refusal(const QFileInfo &file)
{
    if (!file.exists())
        return u"Die Datei '%1' wurde gelöscht oder verschoben."_s;
    if (file.isDir()) {
        return u"Es dürfen nur Dateien als Attachments eingelesen werden. Der Ordner bzw. die Anwendung '%1' "
               "wird nicht verarbeitet."_s;
    }
    if (file.size() == 0)
        return u"Die Datei '%1' ist leer und kann nicht verarbeitet werden."_s;
    if (!file.isReadable())
        return u"Sie haben nicht die benötigten Zugriffsrechte. Die Datei '%1' kann nicht verarbeitet "
               "werden."_s;
    return {};
}

void cAttachments::CreateAttachedItemFromFile(const QString &path, bool locked)
{
    const QFileInfo file(path);
    cAttachmentItem item(m_context);
    item.name = file.fileName();
    item.groesse = file.size();
    item.art = GetFileTypeDescription(path);
    item.hinzugefuegt = QDate::currentDate();
    item.gesperrt = locked;
    item.datei = path;
    item.lifecycleFLag = cAttachmentItem::NEW_FROM_FILE;
    items.push_back(item);
}

void cAttachments::AddFile(const QString &file, bool locked)
{
    if (QFileInfo(file).isFile())
        CreateAttachedItemFromFile(file, locked);
}

void cAttachments::AddFiles(const QStringList &files, ErrorList &errors)
{
    int refused = 0;
    for (const QString &path : files) {
        const QFileInfo file(path);
        if (const QString reason = refusal(file); !reason.isEmpty()) {
            fail(errors, reason.arg(file.fileName()));
            ++refused;
        } else {
            CreateAttachedItemFromFile(path, false);
        }
    }
    if (refused == 1)
        fail(errors, u"Ein Anhang konnte nicht hinzugefügt werden!"_s);
    else if (refused > 1)
        fail(errors, u"Einige Anhänge konnten nicht hinzugefügt werden!"_s);
}

qsizetype cAttachments::Count() const
{
    const auto shown = std::ranges::count_if(items, [this](const cAttachmentItem &item) {
        return !item.isDeleted() && (m_loaded || item.isNew());
    });
    if (m_loaded)
        return shown;
    return shown + count(m_context, tableOf<cAttachmentItem>(m_context), attachedTo(m_source, m_sourceId))
                       .value_or(0);
}

qint64 cAttachments::size() const
{
    qint64 result = 0;
    for (const cAttachmentItem &item : items) {
        if (!item.isDeleted())
            result = addFileSize(result, item.groesse);
    }
    return result;
}

bool cAttachments::hasChanges() const
{
    using A = cAttachmentItem;
    return std::ranges::any_of(items, [](const A &file) {
        return file.lifecycleFLag != A::STORED && file.lifecycleFLag != A::DELETE_NEW;
    });
}

QString cAttachments::caption() const
{
    const qsizetype count = Count();
    return count > 0 ? u"Anhänge... [%1]"_s.arg(count) : u"Anhänge..."_s;
}

cAttachments cAttachments::DuplicateAttachments(ErrorList &errors)
{
    LoadAttachmentItems(errors);
    cAttachments copy;
    for (const cAttachmentItem &item : items) {
        if (!item.isDeleted())
            copy.items.push_back(item.DuplicateItem(errors));
    }
    return copy;
}

static bool failToSave(const cAttachmentItem &item, ErrorList &errors)
{
    return fail(errors, u"Das Sichern der Datei %1 ist fehlgeschlagen. Der Vorgang wurde abgebrochen."_s.arg(
                            item.name));
}

bool cAttachments::StoreLargeItems(ErrorList &errors)
{
    if (m_context.GetDB().inTransaction())
        return true;
    for (cAttachmentItem &item : items) {
        if (!item.isNew() || item.isDeleted() || !item.isLarge())
            continue;
        item.firma_id = m_context.GetFirmaID();
        if (!item.StoreAhead(errors))
            return failToSave(item, errors);
    }
    return true;
}

bool cAttachments::SaveAttachmentItems(ErrorList &errors)
{
    if (items.empty())
        return true;
    if (!StoreLargeItems(errors))
        return false;
    Transaction transaction(m_context.GetDB(), errors);
    if (!transaction.isOpen())
        return false;
    if (!IsSourceAvailable(m_context, m_source, m_sourceId))
        return fail(errors, u"Der Datensatz ist nicht verfügbar. Der Speichervorgang wurde abgebrochen. "_s);

    for (cAttachmentItem &item : items) {
        if (item.lifecycleFLag == cAttachmentItem::DELETE_STORED) {
            cAttachmentItem stored = item; // stays in the list until the end of the transaction
            if (!stored.Delete(errors))
                return fail(errors, u"Das Löschen der Datei %1 ist fehlgeschlagen. Der Vorgang wurde "
                                    "abgebrochen."_s.arg(item.name));
        } else if (!item.isDeleted() &&
                   (item.isNew() || item.isAhead() || item.lifecycleFLag == cAttachmentItem::STORED_EDITED)) {
            if (item.isNew())
                item.firma_id = m_context.GetFirmaID();
            item.source = m_source;
            item.source_id = m_sourceId;
            if (!item.Save(errors))
                return failToSave(item, errors);
        }
    }
    transaction.onCommit([list = weak_from_this()] {
        const auto saved = list.lock();
        if (!saved)
            return;
        std::erase_if(saved->items, [](const cAttachmentItem &item) { return item.isDeleted(); });
        for (cAttachmentItem &item : saved->items) {
            if (!item.isNew())
                item.markStored();
        }
    });
    return transaction.commit();
}

bool IsSourceAvailable(const iQueryContext &context, cDBEntity::DB_ENTITY kind, RowId id)
{
    return !context.GetDB()
                .select(u"SELECT 1 FROM %1 WHERE _rowid = ?"_s.arg(cDBEntity::GetDataTableName(kind)), {id})
                .isEmpty();
}

void LaunchItems(const std::vector<cAttachmentItem> &items)
{
    const Session &session = Session::current();
    ErrorList errors;
    int missing = 0;
    for (const cAttachmentItem &item : items) {
        if (item.datei.isEmpty()) {
            const QString copy = item.CreateFileFromChunkInTemporaryFolder(errors);
            if (!copy.isEmpty())
                openCopy(copy, errors);
        } else if (QFileInfo::exists(item.datei)) {
            openFile(item.datei, errors);
        } else {
            ++missing;
        }
    }
    if (!errors.isEmpty())
        session.showErrors(errors);
    if (missing == 1) {
        session.showAlert(
            u"Die Datei wurde bereits verschoben oder gelöscht und kann nicht mehr geöffnet werden."_s);
    } else if (missing > 1) {
        session.showAlert(u"Mehrere Dateien wurde bereits verschoben oder gelöscht und können nicht mehr "
                          "geöffnet werden."_s);
    }
}
