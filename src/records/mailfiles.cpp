#include "records/mailfiles.h"

#include "records/mail.h"

static const QString ofMail = u"Source = ? AND Source_id = ?"_s;

static QVariantList sourceOf(const cMail &mail)
{
    return {cDBEntity::MAIL, mail.GetRowID()};
}

static bool unreadable(const QString &name, ErrorList &errors)
{
    return fail(errors, u"Der Anhang '%1' kann nicht gelesen werden."_s.arg(name));
}

bool loadMailFiles(const cMail &mail, QList<MailFile> &files, ErrorList &errors)
{
    Database &database = mail.GetDB();
    const Rows items = database.select(
        u"SELECT _rowid, Name, Groesse FROM ATTACHMENTITEM WHERE %1 ORDER BY _rowid"_s.arg(ofMail),
        sourceOf(mail));
    if (!items.ok())
        return database.addError(errors);
    for (const Rows::Row item : items) {
        const Rows chunks = database.select(
            u"SELECT Chunk FROM ATTACHMENTCHUNK WHERE AttachmentItem_id = ? ORDER BY Position"_s,
            {item.value(0)});
        MailFile file{item.text(u"Name"_s), {}};
        for (const Rows::Row chunk : chunks)
            file.content += chunk.value(0).toByteArray();
        if (!chunks.ok() || file.content.size() < item.integer(u"Groesse"_s))
            return unreadable(file.name, errors);
        files << file;
    }
    for (const int id : mail.attachmentAlias_ids) {
        const Rows alias =
            database.select(u"SELECT Name, Data FROM ATTACHMENTALIAS WHERE _rowid = ?"_s, {id});
        if (!alias.ok())
            return database.addError(errors);
        if (!alias.isEmpty()) // else it has been deleted since
            files << MailFile{alias.first().text(u"Name"_s), alias.first().value(1).toByteArray()};
    }
    return true;
}

bool deleteMailFiles(const cMail &mail, ErrorList &errors)
{
    Database &database = mail.GetDB();
    return (database.execute(u"DELETE FROM ATTACHMENTCHUNK WHERE AttachmentItem_id IN "
                             "(SELECT _rowid FROM ATTACHMENTITEM WHERE %1)"_s.arg(ofMail),
                             sourceOf(mail)) &&
            database.execute(u"DELETE FROM ATTACHMENTITEM WHERE "_s + ofMail, sourceOf(mail))) ||
           database.addError(errors);
}

static qint64 sum(const cMail &mail, const QString &sql, const QVariantList &values)
{
    const Rows rows = mail.GetDB().select(sql, values);
    return rows.isEmpty() ? 0 : rows.first().value(0).toLongLong();
}

qint64 sizeOfMailFiles(const cMail &mail)
{
    return sum(mail, u"SELECT SUM(Groesse) FROM ATTACHMENTITEM WHERE "_s + ofMail, sourceOf(mail));
}

qint64 sizeOfAliases(const cMail &mail)
{
    qint64 result = 0;
    for (const int id : mail.attachmentAlias_ids)
        result += sum(mail, u"SELECT Groesse FROM ATTACHMENTALIAS WHERE _rowid = ?"_s, {id});
    return result;
}
