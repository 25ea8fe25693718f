// Writes an e-mail, and sends it or puts it into the outbox. What was sent or thrown away is only shown.
#pragma once

#include "business/mail/mail.h"
#include "content/recordeditor.h"
#include "ui/listbox.h"
#include "views/mail/smtpcontrol.h"

struct Mailanhang {
    QString name;
    qint64 groesse = 0;
    int alias = 0; // the predefined attachment; 0: a file of the mail itself
    std::function<void()> open;
};

class wMail : public RecordEditor<cMail> {
public:
    explicit wMail(const EditorCall &call);
    wMail(const EditorCall &call, const cMail &begun); // goes on with one that was never stored

    static cMail newMail(const iQueryContext &context); // with the account and signature that its user likes

    bTextField TFTo, TFCopy, TFBlindCopy, TFSubject;
    bPopupMenu PMFrom;
    bCheckBox CBSignatur{u"Nutzersignatur verwenden"_s};
    bTextArea TABody;
    RecordRows<Mailanhang> anhaenge;
    bListbox LBBrowser{anhaenge};
    bLabel LMailInfo;
    bPushButton PBAttachment, PBAliase{u"Aliase..."_s};
    bPushButton PBSend{u"Senden"_s}; // PBOK puts it into the outbox
    cSMTPControl SMTPMailer;

protected:
    bool loadRecord(RowId id, ErrorList &errors) override;
    void GetFields() override;
    void SetFields() override;
    bool confirmSave() override;
    RowId saveRecord(ErrorList &errors) override;
    bool hasEntries() const override;
    Question closeQuestion() const override;

private:
    void bindAttachments();
    void bindSending();

    void offerAccounts();

    QString signatureEnd() const; // what it adds to the text
    void useSignature();

    void LoadList();
    void addMenuItems(QMenu &menu);
    bool runCommand(RowCommand command);
    void chooseAliases();
    void removeAlias(int alias);
    void changeAliases(const QList<int> &aliases);

    bool isLocked() const { return m_viewMode || m_isSending; }
    void showState();
    bool confirmWithout(const QString &missing, const QString &ok) const;
    bool confirmCopy();
    void send();
    void goOn(); // it did not go out

    std::optional<cMail> m_begun;
    QString m_signatur; // what the text ends with while the box is ticked
    bool m_viewMode = false, m_isSending = false;
    bool m_hasForeignSender = false; // somebody else's account, which stays
};
