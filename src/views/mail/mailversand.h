// The mails of a firm in three folders: those that wait or have failed, which are sent from here, those that
// went out, and the trash.
#pragma once

#include "business/mail/mail.h"
#include "content/listpage.h"
#include "ui/segments.h"
#include "views/mail/filtermail.h"
#include "views/mail/smtpcontrol.h"

struct MailZeile : ListRow<cMail> {
    using ListRow::ListRow;
    qint64 groesse = 0; // of all attachments

    const FieldTable &fields() const override;
};

class wMailVersand : public LongListPage<MailZeile> {
public:
    explicit wMailVersand(const PageCall &call);

    void ContentInit() override;
    cFilterBase *GetFilter() override { return &filter; }
    bool mayClose() override { return !SMTPMailer.isInProcess() || cSMTPControl::mayStopAll(); }

    enum MAIL_ID { Postausgang, Gesendet, Papierkorb };
    MAIL_ID folder() const { return MAIL_ID(SBCDarstellung.SegmentIndex()); }

    cFilterMail filter;
    cSegmentButtonContainer SBCDarstellung;
    cSMTPControl SMTPMailer;
    bPushButton PBSend{u"Senden"_s};

protected:
    Item framed(QWidget &list) override;
    bool offers(ControlEigenschaft command) const override;
    bool SelectCommand(ControlEigenschaft command, const QVariant &parameter) override;
    Selection selectionFor(const Dictionary &values) const override;
    QList<RowId> keys(ErrorList &errors) override;
    QDate dayOf(const MailZeile &mail) const override { return mail.sendDate.date(); }
    void showMonthOf(const MailZeile &mail) override;
    // A change may lead into another folder.
    void updateList(const std::vector<SavedRecord> &) override { load(); }
    void selectSaved(const SavedRecord &saved) override { LBBrowser.SelectViaRowID(saved.id); }

private:
    void addCommands();
    bool isBlocked() const;
    bool isClosed(RowId id) const override;

    void throwAway();
    void MoveItemBack();
    void moveSelected(const RowsJob &job, cMail::MAIL_STATUS (*target)(const cMail &));

    void send(const std::vector<RowId> &mails);
    void showSending();
};
