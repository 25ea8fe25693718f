/*
 * Lists the mail accounts open to the current user, carries the key for their passwords from one
 * computer to another, and warns before deleting accounts that mails still refer to. The list
 * itself comes from ListPage, whose selection is narrowed to the user. Export and import each ask
 * for a file, leave the work to cSecurity and then report. deleteQuestion counts the mails of the
 * selected accounts through mailsOf and builds its text from that.
 */
#include "views/mail/maileigenschaftenverwaltung.h"

#include "business/mail/mail.h"
#include "core/amounts.h"
#include "core/security.h"
#include "ui/filechoice.h"

wMailEigenschaftenVerwaltung::wMailEigenschaftenVerwaltung(const PageCall &call)
    : ListPage(call,
               {.columns = {{u"Beschreibung"_s, 250, &cSMTPServer::Description},
                            {u"Servername"_s, 250, &cSMTPServer::ServerName},
                            {.name = u"Für alle Benutzer"_s,
                             .width = 130,
                             .cell =
                                 [](const cSMTPServer &account) {
                                     return mLookupAndFormat::FormatBooleanForList(account.GlobalUserScope);
                                 },
                             .alignment = Align::Center,
                             .isOptional = true}}})
{
    deletedWith = {Content::Mailversand};
    // Both key commands ask for the right to change, the export too, although it alters no
    // account.
    commands.add({.caption = u"Schlüssel exportieren..."_s,
                  .action = [this] { exportKeys(); },
                  .right = Right::Aendern,
                  .group = 3});
    commands.add({.caption = u"Schlüssel importieren..."_s,
                  .action = [this] { importKeys(); },
                  .right = Right::Aendern,
                  .group = 3});
}

static const QStringList keyFiles{u"Schlüssel (*.key)"_s};

void wMailEigenschaftenVerwaltung::exportKeys()
{
    const QString file = chooseFile({.kind = FileQuestion::Save,
                                     .title = u"Schlüssel exportieren"_s,
                                     .start = u"E-Mail-Accounts.key"_s,
                                     .kinds = keyFiles});
    // No file name means that the choice was cancelled, so nothing is exported and nothing
    // reported.
    if (file.isEmpty())
        return;
    ErrorList errors;
    if (cSecurity::ExportKeys(file, errors))
        Session::current().showAlert(
            u"Der Schlüssel wurde exportiert."_s,
            u"Importieren Sie ihn auf den anderen Computern, damit diese die Kennwörter der E-Mail-Accounts "
            "lesen können. Löschen Sie die Datei danach: Wer sie hat, kann die Kennwörter auch lesen."_s);
    Session::current().showErrors(errors);
}

void wMailEigenschaftenVerwaltung::importKeys()
{
    const QString file = chooseFile({.title = u"Schlüssel importieren"_s, .kinds = keyFiles});
    if (file.isEmpty())
        return;
    ErrorList errors;
    if (cSecurity::ImportKeys(file, errors))
        Session::current().showAlert(
            u"Der Schlüssel wurde importiert."_s,
            u"Dieser Computer kann die Kennwörter, die damit gesichert wurden, jetzt lesen."_s);
    Session::current().showErrors(errors);
    // The list is read again after a failed import too.
    load();
}

Selection wMailEigenschaftenVerwaltung::selectionFor(const Dictionary &values) const
{
    Selection selection = ListPage::selectionFor(values);
    // Narrows what the base class has selected instead of replacing it, so its conditions stay in
    // force.
    selection.narrow(cSMTPServer::ofUser(CreateQueryContext().GetUserID()));
    return selection;
}

int wMailEigenschaftenVerwaltung::mailsOf(const cSMTPServer &account) const
{
    // Accounts belong to no firm but mails do, so the mails of all firms have to be counted; those
    // of the current firm alone would make the warning too small. If the count fails, 0 is taken
    // and the question mentions no mails.
    const iQueryContext &context = CreateQueryContext();
    return int(count(context, tableOf<cMail>(context),
                     {.where = u"MailServer_ID = ?"_s, .values = {account.GetRowID()}, .ofAllFirms = true})
                   .value_or(0));
}

Question wMailEigenschaftenVerwaltung::deleteQuestion(int count) const
{
    if (count == 1) {
        // Relies on selected() pointing to a row, which a count of 1 has to guarantee.
        const int mails = mailsOf(*selected());
        QString text = u"Möchten Sie die ausgewählten E-Mail-Accounts endgültig löschen? "_s;
        if (mails > 0)
            text += (mails == 1 ? u"\rMit dem Account ist bereits eine E-Mail verknüpft."_s
                                : u"\rMit dem Account sind bereits %1 E-Mails verknüpft."_s.arg(mails)) +
                    u" Die Verknüpfung wird dabei entfernt. Die E-Mail wird nicht gelöscht."_s;
        return DeleteConfirm(text);
    }
    // Only accounts with mails are named, at the price of one count per selected row. Of three
    // accounts with 0, 1 and 4 mails, two are listed, as "(eine E-Mail)" and "(4 E-Mails)", under
    // the plural heading.
    QStringList linked;
    for (const int row : LBBrowser.selectedRows()) {
        const cSMTPServer &account = rows().at(row);
        if (const int mails = mailsOf(account))
            linked << u"\r- "_s + account.Description +
                          (mails == 1 ? u" (eine E-Mail)"_s : u" (%1 E-Mails)"_s.arg(mails));
    }
    // The number is filled in before the descriptions are appended, so a "%1" within a description
    // stays as it is.
    QString text = u"Möchten Sie die %1 ausgewählten E-Mail-Accounts endgültig löschen?"_s.arg(count);
    if (!linked.isEmpty())
        text += (linked.size() == 1 ? u"\r\rFolgender Account ist"_s : u"\r\rFolgende Accounts sind"_s) +
                u" bereits mit E-Mails verknüpft:"_s + linked.join(QString()) +
                u"\rDie Verknüpfung wird dabei entfernt. Die E-Mails werden nicht gelöscht."_s;
    return DeleteConfirm(text);
}
