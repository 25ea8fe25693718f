/*
 * Turns printed documents into mails. mailsFor groups them by classification, and mailWith makes
 * one mail of each group, with address, subject and text from the group's first document. A single
 * mail opens in the editor, where the user decides; several go straight to the outbox, behind a
 * progress display. Groups are never empty, which the helpers rely on when they call front().
 */
#include "views/mail/printedmail.h"

#include "business/mail/smtpserver.h"
#include "core/progress.h"
#include "core/session.h"
#include "persistence/attachments.h"
#include "views/mail/mail.h"

using Documents = std::vector<cQJPDFCreator::MailAttachment>;

// What isn't classified goes alone.
static std::vector<Documents> mailsFor(const Documents &documents)
{
    // Asking the first document is enough, since the others joined because they match it.
    const auto classification = [](const Documents &mail) {
        return mail.front().metaData.LookupMetaData(u"MAIL_CLASSIFICATION"_s);
    };
    std::vector<Documents> mails;
    for (const auto &document : documents) {
        const QString wanted = classification({document});
        // Documents classified A, none, A, B, none give four mails: both A together, B, and one
        // for each without classification. An empty value never matches, not even another empty
        // one.
        const auto same = std::ranges::find_if(mails, [&](const Documents &mail) {
            return !wanted.isEmpty() && sameText(classification(mail), wanted);
        });
        (same == mails.end() ? mails.emplace_back() : *same).push_back(document);
    }
    return mails;
}

// The first document says what it is about and whom it is for.
static QString recipientOf(const Documents &documents)
{
    const cQJMetaData &first = documents.front().metaData;
    // DOC_MAILADDRESS wins; MAIL_RECIPIENT is handed over as the value to fall back on.
    return first.LookupMetaData(u"DOC_MAILADDRESS"_s, first.LookupMetaData(u"MAIL_RECIPIENT"_s));
}

static cMail mailWith(const iQueryContext &context, const Documents &documents, ErrorList &errors)
{
    const cQJMetaData &first = documents.front().metaData;
    // newMail comes first, as it brings the account and signature; the fields of the document are
    // then set on top.
    cMail mail = wMail::newMail(context);
    mail.recipient = recipientOf(documents);
    mail.ccRecipient = first.LookupMetaData(u"DOC_MAILCOPY"_s);
    mail.bccRecipient = first.LookupMetaData(u"DOC_MAILBLINDCOPY"_s);
    mail.subject = first.mailTitle();
    mail.body = first.mailBody();
    mail.LoadAttachmentAliasIds(first.LookupMetaData(u"DOC_DBENTITY"_s).toInt(),
                                first.LookupMetaData(u"DOC_ART"_s).toInt());
    QStringList files;
    for (const auto &document : documents)
        files << document.file;
    // Documents without a file name would otherwise reach AddFiles as empty paths. Problems with
    // attaching end up in errors, and the mail is returned all the same.
    files.removeAll(QString());
    mail.attachments().AddFiles(files, errors);
    return mail;
}

// Not without one of its documents.
static bool putIntoOutbox(const iQueryContext &context, const Documents &documents, ErrorList &errors)
{
    // errors is shared by all mails of the run, so only its growth tells whether this one failed.
    // With 2 entries before and 2 after, the mail is saved; with 3 it is not, and SaveToOutbox
    // isn't even called.
    const qsizetype before = errors.size();
    cMail mail = mailWith(context, documents, errors);
    // Three attachments add "und 2 weitere..." to the subject, which was taken from the first
    // document only.
    if (const qsizetype files = mail.attachments().Count(); files > 1)
        mail.subject += u" und %1 weitere..."_s.arg(files - 1);
    return (errors.size() == before && mail.SaveToOutbox(errors)) ||
           fail(errors,
                u"Das Sichern der E-Mail %1 ist fehlgeschlagen und wurde abgebrochen."_s.arg(mail.subject));
}

bool mailPrinted(const iQueryContext &context, const Documents &documents)
{
    ErrorList errors;
    cSMTPServer::FindValidSMTPServer(context, context.GetUserID());
    const std::vector<Documents> mails = mailsFor(documents);
    if (mails.size() == 1) {
        const auto params = std::make_shared<cDialogParams>(0, cDialogParams::New);
        // Set beforehand, so that an editor that ends without setting a result counts as
        // cancelled. The editor shares params, which is how its answer gets back here.
        params->resultButton = cDialogParams::Cancelled;
        wMail editor({*findKind(Content::Mailversand), context, params},
                     mailWith(context, mails.front(), errors));
        Session::current().showErrors(errors);
        editor.run();
        return params->resultButton == cDialogParams::Ok;
    }
    const Job job{.title = u"E-Mails schreiben..."_s,
                  .statistic = u"Noch zu schreibende E-Mails: "_s,
                  .maximum = qsizetype(mails.size()),
                  .canStop = false,
                  .showFrom = 50};
    const bool isAnyThere = runWithProgress(job, [&](Progress &progress) {
        bool isAny = false;
        for (const Documents &mail : mails) {
            // The operator |= has no short circuit, so each mail is written even after one has
            // succeeded; with || the rest would be skipped.
            isAny |= putIntoOutbox(context, mail, errors);
            progress.step();
        }
        return isAny;
    });
    changed(context.GetFirmaID(), Content::Mailversand);
    Session::current().showErrors(errors);
    // recipientOf is the projection: a single group without an address is enough for the hint.
    const bool isForNobody = std::ranges::any_of(mails, &QString::isEmpty, recipientOf);
    if (isAnyThere)
        Session::current().showAlert(u"Die E-Mails liegen im Postausgang und können dort gesendet werden."_s,
                                     isForNobody ? u"Einigen fehlt noch der Empfänger."_s : QString());
    // True as soon as one mail was stored, even if others failed. Without documents the loop has
    // nothing to do and the result is false.
    return isAnyThere;
}
