/*
 * Puts a mail account into a form and back, and lets its values be tried against the server before
 * anything relies on them. Most fields are bound to members of the record; the port, the
 * authentication list and the SSL modes need translating, which GetFields and SetFields do around
 * the base class. sync derives from the form which fields are enabled and runs after loading and
 * after the changes that matter. A test goes from testServer to SMTPServerTest, whose callbacks
 * end in testEnded, with showFailure in between if the server reports an error.
 */
#include "views/mail/maileigenschaftenbearbeiten.h"
#include "core/settings.h"

wMailEigenschaftenBearbeiten::wMailEigenschaftenBearbeiten(const EditorCall &call)
    : RecordEditor(call, u"wMailVersandBearbeiten"_s)
{
    notSaved = u"Die E-Mail-Accounts konnten nicht gesichert werden!"_s;
    TFPassword.setEchoMode(QLineEdit::Password);
    TFPort.forbidDecimal = TFPort.forbidMinusSign = true;
    TFPort.setMaxLength(6);
    // These two lists are the same for each account, so they are set once. The list of
    // PMAuthentication depends on the record and waits for GetFields.
    PMConnectionType.SetList(cSMTPServer::ConnectionTypeGetMenuList());
    PMSMTPConnectionMode.SetList(cSMTPServer::SMTPConnectionModeGetMenuList());
    PW.hide();
    SMTPServerTest.useProgressbar = SMTPServerTest.useStopButton = false;
    placeFields();

    // sync sets only fields that have no handler here, so it can't call itself through one of
    // these.
    TFAbsenderEMail.NewTextChange = RBStandardPorts.NewAction = RBUserPort.NewAction =
        PMAuthentication.NewChange = [this] { sync(); };
    CBSSL.NewAction = [this] { useSSL(); };
    PBCheckServer.NewAction = [this] { testServer(); };
    onlyShow({&PBCheckServer});
    // The connection stands, so an error that comes later is not blamed on the server name.
    SMTPServerTest.SMTPConnectionEstablished = [this](const QString &) {
        m_isReached = true;
        testEnded();
    };
    // A timeout only frees the button and hides the wheel; no message is shown from here.
    SMTPServerTest.SMTPConnectionTimeOut = [this] { testEnded(); };
    SMTPServerTest.SMTPError = [this](const cMail *, const QString &message) { showFailure(message); };
}

void wMailEigenschaftenBearbeiten::placeFields()
{
    // TFPort is not bound, because the port is spread over two radio buttons and a number.
    // GetFields and SetFields translate it.
    bind(TFBeschreibung, &cSMTPServer::Description);
    bind(TFServerName, &cSMTPServer::ServerName);
    bind(TFAbsenderEMail, &cSMTPServer::SenderEMailAddress);
    bind(CBBlindCopy, &cSMTPServer::SenderEMailBCC);
    bind(CBSSL, &cSMTPServer::SecureTransfer);
    bind(PMConnectionType, &cSMTPServer::ConnectionType);
    bind(PMSMTPConnectionMode, &cSMTPServer::SMTPConnectionMode);
    bind(PMAuthentication, &cSMTPServer::Authentication);
    bind(TFUserName, &cSMTPServer::UserName);
    bind(TFPassword, &cSMTPServer::Password);
    bind(CbScope, &cSMTPServer::GlobalUserScope);
    TFPort.setAccessibleName(u"Port"_s);
    setFields(form({{u"Beschreibung:"_s, atLeast(TFBeschreibung, 50)},
                    {u"Servername:"_s, TFServerName},
                    {u"Eigene E-Mail-Adresse:"_s, TFAbsenderEMail},
                    {Item(), CBBlindCopy},
                    {u"Port:"_s, RBStandardPorts},
                    {Item(), RBUserPort, chars(TFPort, 6), stretch()},
                    {Item(), CBSSL, PMConnectionType, stretch()},
                    {u"Verbindungsmodus:"_s, PMSMTPConnectionMode, stretch()},
                    {u"Authentifizierung:"_s, PMAuthentication, stretch()},
                    {u"Benutzername:"_s, TFUserName},
                    {u"Kennwort:"_s, TFPassword},
                    {Item(), CbScope},
                    {Item(), PBCheckServer, PW, fill(SMTPServerTest)}}));
}

bool wMailEigenschaftenBearbeiten::loadRecord(RowId id, ErrorList &errors)
{
    if (!RecordEditor::loadRecord(id, errors))
        return false;
    // Ids of 0 and below become accounts of the current user. Only 0 also starts with port 25; a
    // negative id keeps the port that the base class has loaded.
    if (id <= 0)
        record().Benutzer_id = context().GetUserID();
    if (id == 0)
        record().PortNumber = 25;
    return true;
}

void wMailEigenschaftenBearbeiten::GetFields()
{
    // The list has to be there before the base class fills the fields, or the stored method would
    // have no row to be selected.
    PMAuthentication.SetList(authentications());
    RecordEditor::GetFields();
    // standardPort() asks CBSSL, which the base class has just filled. With SSL, 465 selects the
    // standard button, while 587, or even 25, counts as a port of the user and appears in TFPort.
    const bool isStandard = record().PortNumber == standardPort();
    (isStandard ? RBStandardPorts : RBUserPort).setChecked(true);
    TFPort.SetValue(isStandard ? 0 : record().PortNumber);
    sync();
}

void wMailEigenschaftenBearbeiten::SetFields()
{
    RecordEditor::SetFields();
    // The radio button decides, not the number: with the standard button the port becomes 465 with
    // SSL and 25 without.
    record().PortNumber = RBStandardPorts.isChecked() ? standardPort() : TFPort.ValueInteger();
    // Without SSL both modes are stored as -1, whatever the disabled menus contain.
    if (!record().SecureTransfer)
        record().ConnectionType = record().SMTPConnectionMode = -1;
}

cMenuList wMailEigenschaftenBearbeiten::authentications() const
{
    using enum cSMTPServer::AUTHENTICATION_METHOD;
    cMenuList rows;
    const auto add = [&](int method) { rows.AddRow(cSMTPServer::GetAutenticationName(method), method); };
    add(Keine);
    rows.AddSeparator();
    add(Kennwort);
    add(KennwortMitAuthentifizierung);
    // An account that already uses this method keeps its row when the setting is off; otherwise
    // the menu could not show what is stored.
    if (record().Authentication == Erweitert || Settings::EMailBeta())
        add(Erweitert);
    return rows;
}

void wMailEigenschaftenBearbeiten::useSSL()
{
    // While the form is still being filled, a tick set by the record must not replace the stored
    // modes with row 0.
    if (!initialized)
        return;
    // Ticking SSL selects the first row of both menus, unticking leaves them without a selection.
    // Earlier choices are not remembered.
    for (bPopupMenu *const menu : {&PMConnectionType, &PMSMTPConnectionMode})
        menu->setCurrentIndex(CBSSL.isChecked() ? 0 : -1);
    sync();
}

void wMailEigenschaftenBearbeiten::sync()
{
    TFPort.setEnabled(RBUserPort.isChecked());
    CBBlindCopy.setEnabled(!TFAbsenderEMail.text().isEmpty());
    PMConnectionType.setEnabled(CBSSL.isChecked());
    PMSMTPConnectionMode.setEnabled(CBSSL.isChecked());
    // The tag "0" stands for no login. User name and password are then emptied as well as
    // disabled, so they have to be typed again after switching back.
    const bool logsIn = PMAuthentication.RowTagAsString() != u"0";
    for (bTextField *const field : {&TFUserName, &TFPassword}) {
        field->setEnabled(logsIn);
        if (!logsIn)
            field->clear();
    }
    // A number typed for the user's own port is lost as soon as the standard button is chosen.
    if (!RBUserPort.isChecked())
        TFPort.SetValue(0);
}

// The test of what is entered

void wMailEigenschaftenBearbeiten::testServer()
{
    if (!commit())
        return;
    // The test gets record(), so the form has to be written into it first, including the port that
    // SetFields works out.
    SetFields();
    // Has to be reset before the start, or a success of the previous test would hide the hint
    // about the server name.
    m_isReached = false;
    PBCheckServer.setEnabled(false);
    focusDefaultButton(); // else it would go on to "Abbrechen"
    PW.show();
    // Ends what may still be running before the same control starts again.
    SMTPServerTest.StopTransfer();
    SMTPServerTest.StartServerTest(record());
}

void wMailEigenschaftenBearbeiten::testEnded()
{
    PBCheckServer.setEnabled(true);
    PW.hide();
}

void wMailEigenschaftenBearbeiten::showFailure(const QString &said)
{
    testEnded();
    // Only a test that never got a connection puts the hint about the server name in front. It is
    // joined outside arg(), which fills the server's message into the second text alone.
    const QString unreached =
        m_isReached ? QString()
                    : u"Verbindung zum Server fehlgeschlagen. \rBitte prüfen den Servernamen.\r"_s;
    Session::current().showAlert(
        unreached +
        u"Authentifizierung am Server fehlgeschlagen. Dies kann mehrere Gründe haben.\r"
        "Der Server meldet: '%1' Bitte prüfen Sie Benutzername, Kennwort, SSL und die Portnummer.\r"
        "Achtung: Einige E-Mail-Server unterstützen diesen Test nicht. Möglicherweise sind Ihre "
        "Einstellungen dennoch korrekt. Senden Sie probehalber eine E-Mail an eine Ihnen bekannte "
        "Adresse."_s.arg(said));
}
