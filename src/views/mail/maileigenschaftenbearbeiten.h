// Edits a mail account, and tries whether its server accepts what is entered.
#pragma once

#include "business/mail/smtpserver.h"
#include "content/recordeditor.h"
#include "views/mail/smtpcontrol.h"

// The base class moves the bound members between form and record; the overrides add what a plain
// binding can't express.
class wMailEigenschaftenBearbeiten : public RecordEditor<cSMTPServer> {
public:
    explicit wMailEigenschaftenBearbeiten(const EditorCall &call);

    bTextField TFBeschreibung, TFServerName, TFAbsenderEMail, TFUserName, TFPassword;
    bCheckBox CBBlindCopy{u"Blindkopie an diese E-Mail-Adresse senden"_s}, CBSSL{u"SSL verwenden"_s},
        CbScope{u"Für alle Nutzer freigeben"_s};
    bRadioButton RBStandardPorts{u"Standard Ports verwenden (25, 465)"_s},
        RBUserPort{u"Eigenen Port verwenden:"_s};
    // sync holds it at 0 unless RBUserPort is checked, so its value counts only together with that
    // button.
    cTextFieldNum TFPort;
    bPopupMenu PMConnectionType, PMSMTPConnectionMode, PMAuthentication;

    bPushButton PBCheckServer{u"Server prüfen"_s};
    bProgressWheel PW;
    cSMTPControl SMTPServerTest;

protected:
    bool loadRecord(RowId id, ErrorList &errors) override;
    void GetFields() override;
    void SetFields() override;

private:
    void placeFields();
    // Follows the tick in the form, not the record, so CBSSL must be filled before anyone asks.
    int standardPort() const { return CBSSL.isChecked() ? 465 : 25; }
    cMenuList authentications() const;
    void useSSL();
    void sync();

    void testServer();
    void testEnded();
    void showFailure(const QString &said);

    // Set when the connection is established, cleared when the next test starts, and read by
    // showFailure to choose its text.
    bool m_isReached = false; // by the last test
};
