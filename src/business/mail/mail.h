// An e-mail of a firm: what was written, and what became of it.
#pragma once

#include "business/mail/emailmessage.h"
#include "persistence/conditions.h"
#include "persistence/firmcache.h"
#include "persistence/lookup.h"
#include "persistence/textcolumn.h"

class SMTPSecureSocket;
class SMTPSocket;
class cSMTPServer;

// Stored as "[3,7]", empty for none.
template <>
struct Column<QList<int>> : TextColumn<QList<int>> {
    static QString toText(const QList<int> &numbers);
    static QList<int> fromText(const QString &text);
};

class cMail : public cDatabaseTable {
public:
    enum MAIL_STATUS { Unbekannt, Gesendet, Papierkorb, Postausgang, Fehler, Last = Fehler };

    using cDatabaseTable::cDatabaseTable;
    QList<int> attachmentAlias_ids; // predefined attachments that go with it
    QString recipient, ccRecipient, bccRecipient, fromAddress;
    RowId creator_id = 0;
    RowId mailServer_Id = 0; // the account it is sent with; 0 for none
    QString subject, body;
    bool signature = false; // the text goes with it
    QString signatureText;
    MAIL_STATUS mailStatus = Unbekannt;
    bool send = false;              // it has been sent
    QDateTime sendDate;             // of the last attempt
    QString sendMessage;            // why that failed
    qint64 size = 0, sizeAlias = 0; // of the attachments, of the predefined ones

    const FieldTable &fields() const override;

    void LoadAttachmentAliasIds(int dbEntity, int art); // those for a kind of document
    qint64 CalculateMailAttachmentSize();
    qint64 CalculateMailAliasSize() const;

    // Nothing, with the reason in the list, without an account, sender or recipient, or when an attachment
    // can't be read.
    std::optional<EmailMessage> CreateMailMessage(ErrorList &errors);
    // With the settings of an account. What becomes of it is told by the socket's events.
    static void Send(SMTPSocket &socket, const cSMTPServer &account, EmailMessage message);
    static void SendSecure(SMTPSecureSocket &socket, const cSMTPServer &account, const EmailMessage &message);

    bool SaveToOutbox(ErrorList &errors); // from where it can be sent
    cMail asNew(ErrorList &errors);       // the same, with copies of its files, not stored yet

    static const Conditions &conditions(); // "benutzer": his mails, and those of nobody
    static std::vector<cMail> GetMailsByAliasId(const iQueryContext &context, ErrorList &errors, int alias);

    static QString GetMailStatusString(int status);
    static int GetMailPostausgangAnzahl(const iQueryContext &context); // to be sent, or failed
    static QDate waitingSince(const iQueryContext &context);           // the oldest of them

    // From its place in a queue until it is sent or given up. False when it is in another queue, be it that
    // of another program.
    static bool LockRecord(const iQueryContext &context, RowId id);
    static void UnlockRecord(const iQueryContext &context, RowId id);
    static bool isRowIdBlocked(RowId id); // by this program

protected:
    void check(Check &c) override;
    void NewSaved() override { firmsChanged(); }
    void NewDeleted() override { firmsChanged(); }

private:
    bool loadFiles(QList<MailFile> &files, ErrorList &errors);
};
