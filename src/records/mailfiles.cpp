#include "records/mailfiles.h"

#include "persistence/attachments.h"
#include "records/mail.h"

bool loadMailFiles(cMail &mail, QList<MailFile> &files, ErrorList &errors)
{
    if (!mail.attachments().LoadAttachmentItems(errors))
        return false;
    for (const cAttachmentItem &item : mail.attachments().items) {
        MailFile file{item.name, {}};
        const auto take = [&](const QByteArray &piece) { return file.content += piece, true; };
        if (item.isDeleted())
            continue;
        if (!item.readContent(take, errors))
            return false;
        files << file;
    }
    Database &database = mail.GetDB();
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

static qint64 sum(const cMail &mail, const QString &sql, const QVariantList &values)
{
    const Rows rows = mail.GetDB().select(sql, values);
    return rows.isEmpty() ? 0 : rows.first().value(0).toLongLong();
}

qint64 sizeOfMailFiles(cMail &mail)
{
    ErrorList errors;
    mail.attachments().LoadAttachmentItems(errors);
    return mail.attachments().size();
}

qint64 sizeOfAliases(const cMail &mail)
{
    qint64 result = 0;
    for (const int id : mail.attachmentAlias_ids)
        result += sum(mail, u"SELECT Groesse FROM ATTACHMENTALIAS WHERE _rowid = ?"_s, {id});
    return result;
}
