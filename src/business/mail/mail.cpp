#include "business/mail/mail.h"

#include "business/mail/attachmentalias.h"
#include "business/mail/smtpserver.h"
#include "business/mail/smtpsocket.h"
#include "core/datetime.h"
#include "core/filekind.h"
#include "core/json.h"
#include "core/value.h"
#include "database/filelocks.h"
#include "database/server.h"
#include "persistence/attachments.h"

QString Column<QList<int>>::toText(const QList<int> &numbers)
{
    return numbers.isEmpty() ? QString() : toJson(QVariantList(numbers.begin(), numbers.end()));
}

QList<int> Column<QList<int>>::fromText(const QString &text)
{
    QList<int> numbers;
    for (const QVariant &number : fromJson(text).value_or(QVariant()).toList())
        numbers << number.toInt();
    return numbers;
}

const FieldTable &cMail::fields() const
{
    static const FieldTable table(
        "MAIL", "Subject",
        {field<&cMail::attachmentAlias_ids>("AttachmentAlias_ids"),
         field<&cMail::bccRecipient>("BccRecipient"), field<&cMail::creator_id>("Creator_id"),
         field<&cMail::body>("Body"), field<&cMail::ccRecipient>("CcRecipient"),
         field<&cMail::fromAddress>("FromAddress"), field<&cMail::mailServer_Id>("MailServer_ID"),
         field<&cMail::mailStatus>("MailStatus"), field<&cMail::recipient>("Recipient"),
         field<&cMail::send>("Send"), field<&cMail::sendDate>("SendDate"),
         field<&cMail::sendMessage>("SendMessage"), field<&cMail::signature>("Signature"),
         field<&cMail::signatureText>("SignatureText"), field<&cMail::size>("Size"),
         field<&cMail::sizeAlias>("SizeAlias"), field<&cMail::subject>("Subject")});
    return table;
}

void cMail::check(Check &c)
{
    if (c.require(firma_id == context().GetFirmaID(), u"Die verknüpfte Firma ist nicht vorhanden!"_s))
        c.firm();
}

void cMail::LoadAttachmentAliasIds(int dbEntity, int art)
{
    attachmentAlias_ids.clear();
    const Rows rows = GetDB().select(
        u"SELECT AttachmentAlias_id FROM ATTACHMENTALIAS_ART WHERE Firma_id = ? AND DbEntity_id = ? AND Art = ?"_s,
        {context().GetFirmaID(), dbEntity, art});
    for (const Rows::Row row : rows)
        attachmentAlias_ids << row.value(0).toInt();
}

qint64 cMail::CalculateMailAttachmentSize()
{
    ErrorList errors;
    attachments().LoadAttachmentItems(errors);
    return attachments().size();
}

qint64 cMail::CalculateMailAliasSize() const
{
    qint64 sum = 0;
    for (const int id : attachmentAlias_ids)
        sum = addFileSize(sum, cAttachmentAlias::GetGroesse(context(), id));
    return sum;
}

bool cMail::loadFiles(QList<MailFile> &files, ErrorList &errors)
{
    const qsizetype before = errors.size();
    attachments().LoadAttachmentItems(errors);
    for (const cAttachmentItem &item : attachments().items) {
        if (item.isDeleted())
            continue;
        QByteArray &content = files.emplaceBack(item.name, QByteArray()).content;
        item.readContent([&](const QByteArray &piece) { return content += piece, true; }, errors);
    }
    for (const int id : std::as_const(attachmentAlias_ids)) {
        const auto alias = byId<cAttachmentAlias>(context(), errors, id);
        if (alias && alias->hasContent(errors)) // else it may have been deleted since
            files << MailFile{alias->name, alias->rawData};
    }
    return errors.size() == before;
}

std::optional<EmailMessage> cMail::CreateMailMessage(ErrorList &errors)
{
    EmailMessage message{.from = fromAddress,
                         .to = mailAddresses(recipient),
                         .cc = mailAddresses(ccRecipient),
                         .bcc = mailAddresses(bccRecipient),
                         .subject = subject,
                         .text = signature ? body + u'\r' + signatureText : body};
    const bool hasSender = mailServer_Id != 0 && !message.sender().isEmpty();
    const QString missing = !hasSender ? u"Absender"_s : message.to.isEmpty() ? u"Empfänger"_s : QString();
    if (!missing.isEmpty())
        fail(errors, u"Bitte legen Sie einen %1 für die zu sendende E-Mail fest."_s.arg(missing));
    if (!missing.isEmpty() || !loadFiles(message.files, errors))
        return {};
    return message;
}

void cMail::Send(SMTPSocket &socket, const cSMTPServer &account, EmailMessage message)
{
    if (account.SenderEMailBCC)
        message.bcc << mailAddresses(account.SenderEMailAddress);
    const bool logsIn = account.Authentication == cSMTPServer::Kennwort;
    const QString name = account.UserName.trimmed(); // blanks come along when it is copied
    socket.Address = account.ServerName.trimmed();
    socket.Port = account.PortNumber;
    socket.Username = logsIn ? name : QString();
    socket.Password = logsIn ? account.Password : QString();
    socket.Messages = {message};
    socket.Connect();
    if (account.Authentication >= cSMTPServer::KennwortMitAuthentifizierung)
        socket.AuthLogin(name, account.Password);
    else
        socket.SendMail();
}

void cMail::SendSecure(SMTPSecureSocket &socket, const cSMTPServer &account, const EmailMessage &message)
{
    socket.ConnectionType = account.ConnectionType;
    // That port is encrypted from the start, whatever the account says.
    socket.SMTPConnectionMode =
        account.PortNumber == 465 ? int(SMTPSecureSocket::Tls) : account.SMTPConnectionMode;
    Send(socket, account, message);
}

bool cMail::SaveToOutbox(ErrorList &errors)
{
    send = false;
    sendDate = mDateTime::GetCurrentDateTime();
    mailStatus = Postausgang;
    sendMessage.clear();
    size = CalculateMailAttachmentSize();
    sizeAlias = CalculateMailAliasSize();
    return Save(errors);
}

cMail cMail::asNew(ErrorList &errors)
{
    const cAttachments files = attachments().DuplicateAttachments(errors);
    cMail copy = *this;
    copy.SetDB(context().database());
    copy.attachments() = files;
    return copy;
}

const Conditions &cMail::conditions()
{
    static const QString signature = u"Signature = 1 AND SignatureText"_s; // only where it goes with the mail
    static const Conditions table{
        withinPeriod(u"SendDate"_s),
        [](Selection &selection, const Dictionary &values) {
            if (const QVariant user = values.value(u"benutzer"_s); user.isValid())
                selection.narrow(u"Creator_id IN (0, ?)"_s, {user});
        },
        contains(u"recipient"_s, {u"Recipient"_s}),
        contains(u"ccRecipient"_s, {u"CcRecipient"_s}),
        contains(u"bccRecipient"_s, {u"BccRecipient"_s}),
        contains(u"fromAddress"_s, {u"FromAddress"_s}),
        contains(u"subject"_s, {u"Subject"_s}),
        contains(u"body"_s, {u"Body"_s}),
        contains(u"errorCode"_s, {u"SendMessage"_s}),
        contains(u"signature"_s, {signature}),
        contains(u"subSearch"_s, {u"SendDate"_s, u"Recipient"_s, u"CcRecipient"_s, u"BccRecipient"_s,
                                  u"FromAddress"_s, u"Subject"_s, u"Body"_s, u"SendMessage"_s, signature}),
    };
    return table;
}

std::vector<cMail> cMail::GetMailsByAliasId(const iQueryContext &context, ErrorList &errors, int alias)
{
    return list<cMail>(context, errors,
                       {.where = u"REPLACE(REPLACE(AttachmentAlias_ids, '[', ','), ']', ',') LIKE ?"_s,
                        .values = {u"%,%1,%"_s.arg(alias)}});
}

QString cMail::GetMailStatusString(int status)
{
    static const QStringList texts{u"Unbekannt"_s, u"Gesendet"_s, u"Papierkorb"_s, u"Postausgang"_s,
                                   u"Fehler beim Senden"_s};
    return texts.value(status);
}

static const QString waits = u"MailStatus IN (3, 4)"_s; // in the outbox, or failed
static FirmCache<std::optional<qint64>> waitingMails;

int cMail::GetMailPostausgangAnzahl(const iQueryContext &context)
{
    const auto ask = [](const iQueryContext &firm) {
        return count(firm, tableOf<cMail>(firm), {.where = waits});
    };
    return int(waitingMails.get(context, ask).value_or(0));
}

QDate cMail::waitingSince(const iQueryContext &context)
{
    const Rows rows = context.GetDB().select(
        u"SELECT MIN(SendDate) FROM MAIL WHERE Firma_id = ? AND SendDate <> '' AND "_s + waits,
        {context.GetFirmaID()});
    return rows.isEmpty() ? QDate() : valueDate(rows.first().value(0));
}

static RowLocks blockedRowIds;

static bool onServer(const iQueryContext &context, const QString &command, RowId id)
{
    const auto server = dynamic_cast<CubeSQLServer *>(&context.GetDB());
    return !server || server->execute(u"%1 RECORD %2 ON TABLE MAIL;"_s.arg(command).arg(id));
}

bool cMail::LockRecord(const iQueryContext &context, RowId id)
{
    if (!blockedRowIds.lock(context.GetDB().path(), id))
        return false;
    if (onServer(context, u"LOCK"_s, id))
        return true;
    blockedRowIds.unlock(id);
    return false;
}

void cMail::UnlockRecord(const iQueryContext &context, RowId id)
{
    if (blockedRowIds.unlock(id))
        onServer(context, u"UNLOCK"_s, id);
}

bool cMail::isRowIdBlocked(RowId id)
{
    return blockedRowIds.contains(id);
}
