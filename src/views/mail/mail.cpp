/*
 * Shows one mail for writing or viewing and hands it to the outbox or to the mail queue.
 * loadRecord() decides which mail it is, GetFields() and SetFields() carry it between record and
 * controls, and showState() derives from the view mode, the sending state and the record what can
 * be used. To send, the mail is first stored and then queued; the callbacks of SMTPMailer either
 * close the window or return to editing through goOn(). The signature is kept apart from the
 * stored body and joined to it only in the text field.
 */
#include "views/mail/mail.h"

#include "business/mail/attachmentalias.h"
#include "business/users/benutzer.h"
#include "content/anhaenge.h"
#include "content/textbausteine.h"
#include "core/amounts.h"
#include "core/filekind.h"
#include "ui/messages.h"
#include "ui/style.h"
#include "views/mail/assistalias.h"

#include <QFontDatabase>

wMail::wMail(const EditorCall &call)
    : RecordEditor(call, u"wMail1"_s),
      anhaenge({{{.name = u"Anhang"_s, .width = u"1*"_s}, &Mailanhang::name},
                {{.name = u"Größe"_s, .width = 100, .alignment = Align::Right},
                 [](const Mailanhang &file) { return Cell(CalculateFileSize(file.groesse), file.groesse); }},
                {{.name = u"Alias"_s, .width = 50, .alignment = Align::Center},
                 [](const Mailanhang &file) { return mLookupAndFormat::FormatBooleanForList(file.alias); }}})
{
    // These four fields are carried by the binding. Sender, text and signature depend on each
    // other and are carried by GetFields() and SetFields().
    bind(TFTo, &cMail::recipient);
    bind(TFCopy, &cMail::ccRecipient);
    bind(TFBlindCopy, &cMail::bccRecipient);
    bind(TFSubject, &cMail::subject);
    // Whether the mail can be sent depends on there being a recipient, so the buttons follow each
    // change.
    TFTo.NewTextChange = [this] { showState(); };
    CBSignatur.NewAction = [this] { useSignature(); };
    TABody.setAccessibleName(u"Text"_s);
    TABody.setFont(QFontDatabase::systemFont(QFontDatabase::FixedFont));
    offerTextbausteine(TABody, context());
    LMailInfo.setWrapping(true);
    bindAttachments();
    bindSending();
    setFields(column({form({{u"An:"_s, TFTo},
                            {u"Kopie:"_s, TFCopy},
                            {u"Blindkopie:"_s, TFBlindCopy},
                            {u"Betreff:"_s, TFSubject},
                            {u"Von:"_s, fill(PMFrom), CBSignatur}}),
                      fill(TABody, 2), fill(LBBrowser), LMailInfo}),
              row({PBAttachment, PBAliase, SMTPMailer, stretch(), PBCancel, PBSend, PBOK}));
    setTabOrder(&TFSubject, &TABody); // who writes seldom changes the sender
    setResizable();
    resize(800, 640);
}

wMail::wMail(const EditorCall &call, const cMail &begun) : wMail(call)
{
    // loadRecord() takes this mail instead of reading one.
    m_begun = begun;
}

void wMail::bindAttachments()
{
    PBAttachment.NewAction = [this] {
        OpenAttachments(record());
        // The files may have changed while they were open, so the list and the caption of the
        // button are built anew.
        LoadList();
        if (hasEntries())
            entered();
    };
    PBAliase.NewAction = [this] { chooseAliases(); };
    LBBrowser.setAccessibleName(u"Anhänge"_s);
    LBBrowser.NewDoubleClick = [this](const Mouse &) { runCommand(RowCommand::Edit); };
    LBBrowser.NewCommand = [this](RowCommand command) { return runCommand(command); };
    LBBrowser.NewConstructContextualMenu = [this](QMenu &menu) { addMenuItems(menu); };
}

void wMail::bindSending()
{
    onlyShow({&PBAttachment, &PBAliase, &PBSend, &SMTPMailer.CBCancel});
    PBOK.setCaption(u"Postausgang"_s);
    PBOK.setDefault(false); // Return must not send it away
    PBCancel.NewAction = [this] { close(); };
    PBSend.NewAction = [this] { send(); };
    // Success closes the window. An error of the mail, an error of the queue and a stop by the
    // user all lead back to editing.
    SMTPMailer.SMTPMailSent = [this](const cMail &) { dismiss(); };
    SMTPMailer.SMTPError = [this](const cMail *, const QString &) { goOn(); };
    SMTPMailer.SMTPQueueError = [this](const ErrorList &errors, RowId) {
        goOn();
        Session::current().showErrors(errors);
    };
    SMTPMailer.SMTPStoppMail = [this] { goOn(); };
}

// Between record and controls

static QString ownSignature(const iQueryContext &context)
{
    return cBenutzer::GetSignatur(context, context.GetUserID()).signaturText;
}

// Without its password.
static std::shared_ptr<cSMTPServer> accountOf(const iQueryContext &context, const QString &id)
{
    ErrorList errors; // the mail is shown without a sender
    return only<cSMTPServer>(context, errors, withIds({id.toLongLong()}));
}

cMail wMail::newMail(const iQueryContext &context)
{
    const auto settings = pListUser();
    cMail mail(context);
    mail.firma_id = context.GetFirmaID();
    mail.creator_id = context.GetUserID();
    mail.mailServer_Id = RowId(settings->GetDouble(u"LastSMTPServer"_s));
    mail.fromAddress = settings->GetString(u"LastSMTPServerFromAddress"_s);
    // Without a stored choice the signature is on; confirmSave() stores the user's last one.
    mail.signature = settings->GetBoolean(u"LastMailSignatureSelection"_s, true);
    if (mail.signature)
        mail.signatureText = ownSignature(context);
    return mail;
}

bool wMail::loadRecord(RowId id, ErrorList &errors)
{
    // The ID has three meanings: 0 is a new mail, 12 opens mail 12, and -12 makes a copy of mail
    // 12 that belongs to the current user. A mail that was handed over goes before all of them.
    if (id == 0 && !m_begun) {
        cSMTPServer::FindValidSMTPServer(context(), context().GetUserID());
        // Kept in m_begun, so loading again gives the same mail and not another new one.
        m_begun = newMail(context());
    }
    if (m_begun) {
        record() = *m_begun;
        return true;
    }
    if (!RecordEditor::loadRecord(std::abs(id), errors))
        return false;
    if (id < 0) {
        record() = record().asNew(errors);
        record().creator_id = context().GetUserID();
    }
    return errors.isEmpty();
}

void wMail::GetFields()
{
    const cMail &mail = record();
    // A mail that was sent, lies in the Papierkorb or has a blocked row can only be viewed.
    // isNew() is asked first, since a new mail has no row to look up.
    m_viewMode =
        !mail.isNew() && (mail.mailStatus == cMail::Gesendet || mail.mailStatus == cMail::Papierkorb ||
                          cMail::isRowIdBlocked(mail.GetRowID()));
    if (editMode() != cDialogParams::New && !mail.subject.isEmpty())
        setWindowTitle(u"%1 < %2 >"_s.arg(windowTitle(), mail.subject));
    RecordEditor::GetFields();
    offerAccounts();
    // The mail's own signature text goes first, so a later change of the user's signature doesn't
    // alter a mail already written. This must precede signatureEnd(), which reads m_signatur.
    m_signatur = mail.signatureText.isEmpty() ? ownSignature(context()) : mail.signatureText;
    CBSignatur.setChecked(mail.signature);
    // The stored body has no signature; SetFields() cuts off again what is added here.
    TABody.setText(mail.signature ? mail.body + signatureEnd() : mail.body);
    LoadList();
    showState();
}

// A signature that was changed in the text belongs to the text.
void wMail::SetFields()
{
    RecordEditor::SetFields();
    cMail &mail = record();
    const auto sender = accountOf(context(), PMFrom.RowTagAsString());
    mail.mailServer_Id = sender ? sender->GetRowID() : 0;
    mail.fromAddress = sender ? sender->SenderEMailAddress : QString();
    mail.body = TABody.text();
    // The signature counts only if the text still ends with it exactly. With the signature Gruß,
    // the text Hallo, line break, Gruß loses its last five characters and Hallo is stored. If
    // anything was typed behind it, the flag goes off and the whole text is the body.
    mail.signature = CBSignatur.isChecked() && mail.body.endsWith(signatureEnd());
    mail.signatureText = m_signatur;
    if (mail.signature)
        mail.body.chop(signatureEnd().size());
}

// What others may not use stays with the mail that has it, and nobody else sends that.
void wMail::offerAccounts()
{
    ErrorList errors;
    cMenuList accounts = cSMTPServer::AuthenticationGetServerNamesList(context(), errors);
    accounts.InsertRow(0, u"<Keine Angabe>"_s, u"0"_s);
    PMFrom.SetList(accounts);
    const QString used = mInteger::RowIDString(record().mailServer_Id);
    // An account that the list offers has a name there. Only for one without a name is the record
    // looked up; if that fails too, the menu gets no extra row.
    const auto foreign = accounts.Name4Tag(used).isEmpty() ? accountOf(context(), used) : nullptr;
    if (foreign)
        PMFrom.AddRow(foreign->Description, used);
    // A new mail isn't bound to the foreign account: its sender can still be changed.
    m_hasForeignSender = foreign && !record().isNew();
    PMFrom.SelectItemViaRowTag(used, u"0"_s);
    Session::current().showErrors(errors);
}

QString wMail::signatureEnd() const
{
    QString text = m_signatur.isEmpty() ? QString() : u'\n' + m_signatur;
    // The pairs must go first: replacing single \r before them would turn each \r\n into two line
    // breaks. SetFields() and useSignature() compare this text with that of the field, so both
    // must use the same line ends.
    return text.replace(u"\r\n"_s, u"\n"_s).replace(u'\r', u'\n'); // as it stands in the field
}

void wMail::useSignature()
{
    // GetFields() puts the signature into the text itself; a tick set while the window is being
    // filled must not insert it a second time.
    if (!initialized)
        return;
    QTextCursor place(TABody.document());
    if (CBSignatur.isChecked()) {
        // Ticking takes the user's present signature, even if the mail came with another one.
        m_signatur = ownSignature(context());
        place.movePosition(QTextCursor::End);
        place.insertText(signatureEnd());
    } else if (const qsizetype start = TABody.text().lastIndexOf(signatureEnd()); start >= 0) {
        // The index in the text serves as a position in the document, which works because a line
        // break counts as one character in both. The last occurrence is taken, so an equal passage
        // further up stays; a signature that was edited isn't found and remains as text.
        place.setPosition(int(start));
        place.setPosition(int(start + signatureEnd().size()), QTextCursor::KeepAnchor);
        place.removeSelectedText();
    }
}

// Attachments

void wMail::LoadList()
{
    ErrorList errors;
    cAttachments &attachments = record().attachments();
    attachments.LoadAttachmentItems(errors);
    std::vector<Mailanhang> files;
    // The list joins two sources: files of the mail itself, with alias 0, and predefined ones,
    // with their ID. The menu and runCommand() tell them apart by that 0.
    for (const cAttachmentItem &item : attachments.items) {
        // The function holds a copy of the item, so opening still works after the attachments were
        // loaded again.
        if (!item.isDeleted())
            files.push_back({item.name, item.groesse, 0, [item] { LaunchItems({item}); }});
    }
    for (const int id : std::as_const(record().attachmentAlias_ids)) {
        // An alias that can't be read gets no row, but its ID stays with the mail.
        if (const auto alias = only<cAttachmentAlias>(context(), errors, withIds({id})))
            files.push_back({alias->name, alias->groesse, id, [alias] { alias->Launch(); }});
    }
    anhaenge.assign(std::move(files));
    LBBrowser.reload();
    PBAttachment.setCaption(attachments.caption());
    Session::current().showErrors(errors);
}

void wMail::addMenuItems(QMenu &menu)
{
    if (LBBrowser.SelCount() == 1) {
        const Mailanhang &file = anhaenge[LBBrowser.ListIndex()];
        menu.addAction(file.alias ? u"Alias öffnen"_s : u"Anhang öffnen"_s, this, file.open);
        // The number is copied because file refers to a row that LoadList() replaces during the
        // removal.
        if (file.alias && !isLocked())
            menu.addAction(u"Alias entfernen"_s, this, [this, alias = file.alias] { removeAlias(alias); });
    }
    if (!isLocked())
        menu.addAction(u"Weitere Aliase hinzufügen..."_s, this, [this] { chooseAliases(); });
}

bool wMail::runCommand(RowCommand command)
{
    // Commands on a row need exactly one selected row; otherwise file is null. Delete applies to
    // aliases only, as the mail's own files are managed through PBAttachment. False tells the
    // caller that nothing was done.
    const Mailanhang *file = LBBrowser.SelCount() == 1 ? &anhaenge[LBBrowser.ListIndex()] : nullptr;
    if (command == RowCommand::Edit && file)
        file->open();
    else if (command == RowCommand::Delete && file && file->alias && !isLocked())
        removeAlias(file->alias);
    else if (command == RowCommand::New && !isLocked())
        chooseAliases();
    else
        return false;
    return true;
}

void wMail::chooseAliases()
{
    const QList<int> &aliases = record().attachmentAlias_ids;
    // An empty result means cancelled or failed and changes nothing, whereas an empty list removes
    // all aliases.
    if (const auto chosen = wAssistAlias({context(), &LBBrowser}, aliases).chooseAliases())
        changeAliases(*chosen);
}

void wMail::removeAlias(int alias)
{
    // A copy, because changeAliases() compares with the record and would see no difference if that
    // were changed directly.
    QList<int> rest = record().attachmentAlias_ids;
    rest.removeAll(alias);
    changeAliases(rest);
}

void wMail::changeAliases(const QList<int> &aliases)
{
    // Confirming the same choice must not count as an entry.
    if (aliases == record().attachmentAlias_ids)
        return;
    record().attachmentAlias_ids = aliases;
    entered();
    LoadList();
}

// Sending

void wMail::showState()
{
    // Sets every control from the present state and not from what changed, so it can be called
    // after any change, in any order.
    const auto enable = [this](auto &field) { isLocked() ? field.Disable() : field.Enable(); };
    enable(TFTo);
    enable(TFCopy);
    enable(TFBlindCopy);
    enable(TFSubject);
    enable(TABody);
    // The sender is also locked when a stored mail uses an account that this user isn't offered.
    PMFrom.setEnabled(!isLocked() && !m_hasForeignSender);
    CBSignatur.setEnabled(!isLocked());
    PBAttachment.setEnabled(!isLocked());
    PBAliase.setEnabled(!isLocked());
    SMTPMailer.hide(); // there is no room for all of them
    PBAttachment.setVisible(!m_isSending);
    PBAliase.setVisible(!m_isSending);
    SMTPMailer.setVisible(m_isSending);
    PBSend.setEnabled(!isLocked() && !TFTo.text().isEmpty());
    PBOK.setEnabled(!isLocked());

    // The failure is shown only where it can be acted on: for a stored mail that can still be
    // edited.
    const bool hasFailed = !m_viewMode && !record().isNew() && record().mailStatus == cMail::Fehler;
    QPalette colours;
    if (hasFailed)
        colours.setColor(QPalette::WindowText, warningColour());
    LMailInfo.setPalette(colours);
    LMailInfo.setText(hasFailed
                          ? u"Beim Senden der E-Mail ist ein Fehler aufgetreten. "_s + record().sendMessage
                          : u"Sie befinden sich im Ansichtsmodus."_s);
    LMailInfo.setVisible(hasFailed || m_viewMode);
}

bool wMail::confirmWithout(const QString &missing, const QString &ok) const
{
    // The wording depends on m_isSending, which send() therefore sets before it stores the mail.
    const QString aim = m_isSending ? u"senden"_s : u"in den Postausgang legen"_s;
    return Session::current().ask(
               {.message =
                    u"Achtung: Diese E-Mail hat keinen %1. Möchten Sie sie wirklich %2?"_s.arg(missing, aim),
                .ok = ok,
                .icon = Question::Caution}) == Answer::Ok;
}

// What was written here stays a mail, whatever somebody else has done with the one that was opened.
bool wMail::confirmCopy()
{
    ErrorList errors;
    // A new mail has no stored row that somebody else could have changed. For the others Prepare()
    // decides, and its failure leads to the question below.
    if (record().isNew() || record().Prepare(errors))
        return true;
    const Question question{.message =
                                u"Diese E-Mail wurde inzwischen an anderer Stelle geändert, gesendet oder "
                                "gelöscht. Möchten Sie Ihren Text als neue E-Mail sichern?"_s,
                            .ok = u"Neue E-Mail"_s,
                            .icon = Question::Caution};
    if (Session::current().ask(question) != Answer::Ok)
        return false;
    // The question has already dealt with the errors of Prepare(). Left in the list, they would
    // make the result false although the copy succeeded.
    errors.clear();
    record() = record().asNew(errors);
    Session::current().showErrors(errors);
    return errors.isEmpty();
}

bool wMail::confirmSave()
{
    const cMail &mail = record();
    pListUser()->SetBoolean(u"LastMailSignatureSelection"_s, CBSignatur.isChecked());
    if (const auto sender = accountOf(context(), PMFrom.RowTagAsString()))
        sender->SetUserPListSettings();
    if (mail.subject.isEmpty() &&
        !confirmWithout(u"Betreff"_s, m_isSending ? PBSend.caption() : PBOK.caption()))
        return false;
    // Without a sender a mail can wait in the outbox after a question, but it can't be sent, so
    // sending is refused outright.
    if (m_isSending && !mail.mailServer_Id) {
        Session::current().showAlert(
            u"Diese E-Mail hat keinen Absender und kann daher nicht gesendet werden."_s);
        return false;
    }
    // confirmCopy() comes last because it may replace the record by a copy, which should happen
    // only when no other answer stops the saving.
    return (mail.mailServer_Id || confirmWithout(u"Absender"_s, u"OK"_s)) && confirmCopy();
}

RowId wMail::saveRecord(ErrorList &errors)
{
    notSaved = u"Die E-Mail mit dem Betreff '%1' konnte nicht gesichert werden."_s.arg(record().subject);
    // 0 stands for failure.
    return record().SaveToOutbox(errors) ? record().GetRowID() : 0;
}

// It waits in the outbox until it is sent: so it isn't lost whatever happens.
void wMail::send()
{
    ErrorList errors;
    // Set first for the questions asked while storing, then replaced by the outcome: it stays true
    // only if the mail was both stored and queued.
    m_isSending = true;
    m_isSending = store() && SMTPMailer.Add2Queue(context(), record().GetRowID(), errors);
    // The controls are locked and the progress is visible before the transfer starts.
    showState();
    if (m_isSending)
        SMTPMailer.StartTransfer(context());
    Session::current().showErrors(errors);
}

void wMail::goOn()
{
    ErrorList errors;
    cMail stored(context()); // it says why
    // If the stored mail can't be read, the record in the window stays and its text isn't lost.
    if (stored.Load(record().GetRowID(), errors))
        record() = stored;
    // Must be reset before showState(), which would otherwise keep the fields locked and the
    // buttons hidden.
    m_isSending = false;
    LoadList();
    showState();
    TFTo.setFocus();
    Session::current().showErrors(errors);
}

// Closing

bool wMail::hasEntries() const
{
    const bool hasContent = record().isNew() && !record().subject.isEmpty(); // it was printed or copied
    // In view mode nothing can have been entered, so closing needs no question.
    return !m_viewMode && (hasContent || RecordEditor::hasEntries());
}

Question wMail::closeQuestion() const
{
    // A stored mail gets the usual question about changes. A new one exists only in this window,
    // so the outbox is offered as the place to keep it.
    if (!record().isNew())
        return SaveConfirm();
    return {.message =
                u"Diese E-Mail wurde noch nicht versandt und nicht im Postausgang gesichert. Möchten Sie "
                "diese E-Mail in Postausgang legen?"_s,
            .ok = u"Postausgang"_s,
            .other = u"Nicht Sichern"_s,
            .icon = Question::Caution};
}
