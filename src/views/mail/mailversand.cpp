/*
 * Shows the mails of one folder at a time, moves them between folders and sends those in the
 * outbox. A folder is no place of its own but a set of status values: choosing a segment reloads
 * the list, selectionFor limits it to those values, and moving a mail just gives it another
 * status. Sending first queues the chosen mails and then starts one transfer; the callbacks of
 * SMTPMailer lead to showSending, which refreshes commands and rows. While a mail is being sent,
 * commands that could alter it are withheld.
 */
#include "views/mail/mailversand.h"

#include "content/editors.h"
#include "core/filekind.h"

// Under this key keys() stores the number of the open folder, and ContentInit reads it back.
static const QString folderKey = u"MailAktivBereich"_s;

// The letters of a mail around its attachments, roughly.
constexpr qint64 sizeOfText = 20'000;

// The order must match MAIL_ID: folder() casts the segment index to that enum, and selectionFor
// uses it as an index here. A mail whose status is in none of the three rows is not listed.
static const struct {
    QString caption;
    QList<cMail::MAIL_STATUS> status;
} folders[] = {{u"Postausgang"_s, {cMail::Postausgang, cMail::Fehler, cMail::Unbekannt}},
               {u"Gesendet"_s, {cMail::Gesendet}},
               {u"Papierkorb"_s, {cMail::Papierkorb}}};

// The files of mails have 9 as their source.
const FieldTable &MailZeile::fields() const
{
    // TOTAL gives 0 where a mail has no files, while SUM would give NULL and make the whole sum
    // NULL. IFNULL does the same for a missing SizeAlias. The column's name is also what the list
    // sorts by.
    static const FieldTable table = with({computed<&MailZeile::groesse>(
        "Groesse", "(SELECT TOTAL(Groesse) FROM ATTACHMENTITEM WHERE Source = 9 AND "
                   "Source_id = MAIL._rowid) + IFNULL(MAIL.SizeAlias, 0)")});
    return table;
}

// Meanwhile the record says what is true should the program end.
static bool isBeingSent(RowId mail)
{
    // Both have to hold: the mail is blocked and some transfer is running. A block alone does not
    // count as sending.
    return cMail::isRowIdBlocked(mail) && cSMTPControl::isSMTPInProcess();
}

static std::vector<ListColumn<MailZeile>> mailColumns()
{
    using M = MailZeile;
    const auto date = [](const M &mail) { // several go out in a minute
        const QDateTime &sent = mail.sendDate;
        return Cell(mDateTime::MidDate(sent.date()) + sent.toString(u" - HH:mm:ss"), sent);
    };
    // A mail on its way is shown as waiting, whatever status its record has in the meantime.
    const auto status = [](const M &mail) {
        return Cell(
            cMail::GetMailStatusString(isBeingSent(mail.GetRowID()) ? cMail::Postausgang : mail.mailStatus));
    };
    // The cell gets the message on a single line, the tooltip keeps its line breaks. During
    // sending both stay empty, as the stored message does not count yet.
    const auto failure = [](const M &mail) {
        Cell cell;
        if (!isBeingSent(mail.GetRowID())) {
            cell.text = mail.sendMessage.simplified();
            cell.toolTip = mail.sendMessage;
        }
        return cell;
    };
    // The text shown includes the 20 000 for the letters; the value behind the cell is the sum of
    // the attachments alone.
    const auto size = [](const M &mail) {
        return Cell(CalculateFileSize(addFileSize(mail.groesse, sizeOfText)), mail.groesse);
    };
    return {
        {u"Empfänger"_s, 210, &M::recipient, u"Recipient"_s},
        {.name = u"Betreff"_s, .width = u"3*"_s, .cell = &M::subject, .order = u"Subject"_s, .minWidth = 140},
        {u"Änderungsdatum"_s, 150, date, u"SendDate"_s},
        {u"Kopie"_s, 180, &M::ccRecipient, u"CcRecipient"_s, {}, true},
        {u"Blindkopie"_s, 180, &M::bccRecipient, u"BccRecipient"_s, {}, true},
        {u"Status"_s, 140, status, u"MailStatus"_s},
        {u"Absender"_s, 180, &M::fromAddress, u"FromAddress"_s, {}, true},
        {.name = u"Fehlercode"_s,
         .width = u"2*"_s,
         .cell = failure,
         .order = u"SendMessage"_s,
         .minWidth = 110},
        attachmentColumn<M>(),
        {u"Größe"_s, 80, size, u"Groesse"_s, Align::Right},
    };
}

wMailVersand::wMailVersand(const PageCall &call)
    : LongListPage(call,
                   {.columns = mailColumns(), .conditions = cMail::conditions(), .order = u"SendDate"_s}),
      filter(call.context)
{
    columnPostfix = u"1"_s;
    QStringList captions;
    for (const auto &folder : folders)
        captions << folder.caption;
    SBCDarstellung.SetSegments(captions);
    SBCDarstellung.NewAction = [this](int) {
        load();
        LBBrowser.scrollToTop();
    };
    addCommands();

    // The callbacks pass different arguments; the generic parameter pack takes them all and
    // ignores them.
    const auto changed = [this](const auto &...) { showSending(); };
    SMTPMailer.SMTPMailSent = changed;
    SMTPMailer.SMTPError = changed;
    SMTPMailer.SMTPQueueError = changed;
    SMTPMailer.SMTPStoppMail = changed;
}

void wMailVersand::addCommands()
{
    using enum ListCommand::Rows;
    const auto isFree = [this] { return !isBlocked(); };
    commands[cmd_edit].offered = commands[cmd_duplicate].offered = commands[cmd_delete].offered = isFree;
    // The same command has two meanings: in the trash it deletes for good, elsewhere it only moves
    // the mails to the trash.
    commands[cmd_delete].action = [this] { folder() == Papierkorb ? deleteSelected() : throwAway(); };
    commands[cmd_delete].group = 0;
    commands.add({.caption = u"Zurücklegen"_s,
                  .rows = Some,
                  .action = [this] { MoveItemBack(); },
                  .offered = [this] { return folder() == Papierkorb; }});
    // Offered only in the outbox and only while this page's control is idle, so a second run can't
    // be started from the button.
    commands.add({.caption = u"E-Mail Senden"_s,
                  .rows = Some,
                  .action = [this] { send(LBBrowser.selectedIds()); },
                  .group = 1,
                  .offered = [this] { return folder() == Postausgang && !SMTPMailer.isInProcess(); },
                  .button = &PBSend});
    // The menu stays unfilled while one of the selected mails is being sent, see offers().
    LBBrowser.NewConstructContextualMenu = [this](QMenu &menu) {
        if (offers(cmd_actionMenu))
            commands.fill(menu);
    };
}

Item wMailVersand::framed(QWidget &list)
{
    const Item top = row({SBCDarstellung}), bottom = row({fill(SMTPMailer), PBSend});
    for (const Item &bar : {top, bottom})
        bar.layout->setContentsMargins(12, 6, 12, 6);
    return column({top, fill(list), bottom});
}

void wMailVersand::ContentInit()
{
    filter.followToday();
    // The clamp keeps a stored number within the table: 7 becomes 2, and -1 becomes 0. The folder
    // is chosen before the base class continues, so that its first list is already the right one.
    SBCDarstellung.SelectSegment(std::clamp(pList->GetInteger(folderKey), 0, int(std::size(folders)) - 1));
    LongListPage::ContentInit();
}

// A mail that somebody is sending stays as it is.
bool wMailVersand::isBlocked() const
{
    // One such mail is enough to block the whole selection.
    return std::ranges::any_of(LBBrowser.selectedIds(), isBeingSent);
}

bool wMailVersand::offers(ControlEigenschaft command) const
{
    // cmd_processRecord is accepted in each folder and at any time; send() itself turns it down
    // while a transfer is running.
    return command == cmd_processRecord ||
           (command == cmd_actionMenu ? !isBlocked() : LongListPage::offers(command));
}

bool wMailVersand::SelectCommand(ControlEigenschaft command, const QVariant &parameter)
{
    if (command != cmd_processRecord)
        return LongListPage::SelectCommand(command, parameter);
    // The parameter carries the row id of the mail, which need not be selected or even listed.
    send({parameter.toLongLong()});
    return true;
}

// The list

Selection wMailVersand::selectionFor(const Dictionary &values) const
{
    Selection selection = LongListPage::selectionFor(values);
    selection.among(u"MailStatus"_s, folders[folder()].status);
    return selection;
}

QList<RowId> wMailVersand::keys(ErrorList &errors)
{
    // Each reading of the keys notes the folder, so no other place has to save it when the segment
    // changes.
    pList->SetInteger(folderKey, folder());
    filter.followToday();
    return LongListPage::keys(errors);
}

void wMailVersand::showMonthOf(const MailZeile &mail)
{
    // First the folder that holds the mail's status, then its month, or the current one if it has
    // no date. The condition "creator" is set to false, so that it can't keep the mail out of the
    // list.
    for (int i = 0; i < int(std::size(folders)); ++i) {
        if (folders[i].status.contains(mail.mailStatus))
            SBCDarstellung.SelectSegment(i);
    }
    filter.SetP1ToMonth(mail.sendDate.isValid() ? mail.sendDate.date() : mDateTime::GetCurrentDate());
    filter.SetValue4Tag(u"creator"_s, false);
}

bool wMailVersand::isClosed(RowId id) const
{
    // Goes by the block alone, without asking for a running transfer, and so is stricter than
    // isBlocked().
    return folder() != Postausgang || cMail::isRowIdBlocked(id);
}

// Between the folders

void wMailVersand::throwAway()
{
    moveSelected(deleteJob(kind().noun), [](const cMail &) { return cMail::Papierkorb; });
}

void wMailVersand::MoveItemBack()
{
    // Moving to the trash changes only the status, so the old folder can be worked out from the
    // rest: send set means Gesendet, no message means Postausgang, and otherwise it is Fehler. A
    // mail that had failed thus returns to the outbox together with its message.
    moveSelected(changeJob(kind().noun), [](const cMail &mail) {
        return mail.send ? cMail::Gesendet : mail.sendMessage.isEmpty() ? cMail::Postausgang : cMail::Fehler;
    });
}

void wMailVersand::moveSelected(const RowsJob &job, cMail::MAIL_STATUS (*target)(const cMail &))
{
    // The moved mails leave this folder, so the cursor returns to the old row number and not to
    // the old mail. That happens after changed(), which may renew the list.
    const int first = LBBrowser.ListIndex();
    runOverRecords<cMail>(
        CreateQueryContext(), LBBrowser.selectedIds(), job, [target](cMail &mail, ErrorList &errors) {
            // target is a plain function pointer, so the lambdas passed in can't capture anything
            // and must decide from the mail alone.
            mail.mailStatus = target(mail);
            return mail.Save(errors) ||
                   fail(errors,
                        u"Das Sichern der Mail %1 ist fehlgeschlagen. Der Vorgang wurde abgebrochen."_s.arg(
                            mail.subject));
        });
    changed(GetFirmaID(), bereichIdent());
    LBBrowser.setCursor(first);
}

// Sending

void wMailVersand::send(const std::vector<RowId> &mails)
{
    if (SMTPMailer.isInProcess())
        return;
    const RowsJob job{u"E-Mails vorbereiten..."_s, u"Noch vorzubereitende E-Mails: "_s,
                      u"Eine oder mehrere E-Mails konnten nicht zum Versand vorbereitet werden."_s, 100};
    // Counts attempts, not successes. If the user stops the preparation after 3 of 5 mails, 3
    // differs from 5 and StopTransfer is called instead of sending only a part.
    size_t tried = 0;
    runOverRows(CreateQueryContext(), mails, job, [&](RowId mail, ErrorList &errors) {
        ++tried;
        return SMTPMailer.Add2Queue(CreateQueryContext(), mail, errors);
    });
    if (tried == mails.size())
        SMTPMailer.StartTransfer(CreateQueryContext());
    else
        SMTPMailer.StopTransfer(); // the user has changed his mind
    showSending();
}

void wMailVersand::showSending()
{
    commands.sync();
    // Asks for a repaint without reading the records again; status and failure text depend on
    // isBeingSent(), which has just changed.
    LBBrowser.viewport()->update();
    FireInfo();
}
