#include "business/mail/mail.h"
#include "core/files.h"
#include "support/mailserver.h"
#include "support/page.h"
#include "ui/filechoice.h"
#include "views/mail/maileigenschaftenbearbeiten.h"
#include "views/mail/maileigenschaftenverwaltung.h"

#include <QTemporaryDir>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct MailAccountWindows : PagesOf<> {
    using Editor = wMailEigenschaftenBearbeiten;

    cSMTPServer add(const QString &name, RowId user, bool forAll = false, int mails = 0)
    {
        cSMTPServer account(context);
        account.Description = name;
        account.ServerName = u"mail.example"_s;
        account.SenderEMailAddress = u"ich@x"_s;
        account.PortNumber = 25;
        account.Benutzer_id = user;
        account.GlobalUserScope = forAll;
        EXPECT_TRUE(account.Save(errors)) << said();
        for (int i = 0; i < mails; ++i)
            execute(u"INSERT INTO MAIL (Firma_id, MailServer_ID) VALUES (?, ?)"_s,
                    {i + 1, account.GetRowID()});
        return account;
    }
    wMailEigenschaftenVerwaltung &open()
    {
        return PagesOf::open<wMailEigenschaftenVerwaltung>(Content::MailAccounts);
    }
    void edit(const QString &how, const std::function<void(Editor &)> &act)
    {
        const InModal<Editor> editor(act);
        command(how);
    }
    cSMTPServer stored(const QString &name)
    {
        const auto found = byKey<cSMTPServer>(context, errors, name);
        EXPECT_TRUE(found) << name.toStdString();
        return found ? *found : cSMTPServer(context);
    }
};

} // namespace

TEST_F(MailAccountWindows, ListThoseOfTheUserAndSayWhichMailsLoseThem)
{
    const RowId user = context.GetUserID();
    add(u"Büro"_s, user, false, 2);
    add(u"Fremd"_s, user + 1);
    add(u"Für alle"_s, user + 1, true, 1);
    add(u"Privat"_s, user);
    bListBrowser &list = open().LBBrowser;
    EXPECT_THAT(texts(list, 1), ElementsAre(u"Büro"_s, u"Für alle"_s, u"Privat"_s));
    list.SetColumnsShowAll();
    EXPECT_THAT(texts(list, 3), ElementsAre(u""_s, u"x"_s, u""_s));
    picture(*window, u"mailaccounts"_s);

    answer = Answer::Cancel;
    for (const std::vector<int> &rows : std::vector<std::vector<int>>{{0}, {1}, {2}, {0, 1, 2}, {1, 2}}) {
        list.select(rows);
        command(u"RecordDelete"_s);
    }
    const QString one = u"Möchten Sie die ausgewählten E-Mail-Accounts endgültig löschen? "_s,
                  kept = u" Die Verknüpfung wird dabei entfernt. Die E-Mail wird nicht gelöscht."_s;
    EXPECT_THAT(asked(),
                ElementsAre(one + u"\rMit dem Account sind bereits 2 E-Mails verknüpft."_s + kept,
                            one + u"\rMit dem Account ist bereits eine E-Mail verknüpft."_s + kept, one,
                            u"Möchten Sie die 3 ausgewählten E-Mail-Accounts endgültig löschen?\r\r"
                            "Folgende Accounts sind bereits mit E-Mails verknüpft:\r- Büro (2 E-Mails)\r"
                            "- Für alle (eine E-Mail)\r"
                            "Die Verknüpfung wird dabei entfernt. Die E-Mails werden nicht gelöscht."_s,
                            u"Möchten Sie die 2 ausgewählten E-Mail-Accounts endgültig löschen?\r\r"
                            "Folgender Account ist bereits mit E-Mails verknüpft:\r- Für alle (eine E-Mail)\r"
                            "Die Verknüpfung wird dabei entfernt. Die E-Mails werden nicht gelöscht."_s));
    answer = Answer::Ok;
    list.select({0, 1});
    command(u"RecordDelete"_s);
    EXPECT_THAT(texts(list, 1), ElementsAre(u"Privat"_s));
    EXPECT_THAT(selected(u"SELECT MailServer_ID FROM MAIL"_s), ElementsAre(u"0"_s, u"0"_s, u"0"_s));
}

// Else a password for all users would be of use on one computer only.
TEST_F(MailAccountWindows, PassTheKeyOfThePasswordsOn)
{
    const auto forgetKeys = [] { mFileSystem::DeleteEntireFolder(mFileSystem::supportFolder(), true); };
    const QTemporaryDir folder;
    const QString file = folder.filePath(u"Büro.key"_s);
    chooseFile = [&](const FileQuestion &) { return file; };
    forgetKeys();
    cSMTPServer account = add(u"Büro"_s, 1, true);
    account.Password = u"geheim"_s;
    ASSERT_TRUE(account.Save(errors)) << said();
    wMailEigenschaftenVerwaltung &page = open();
    const auto choose = [&](const QString &caption) {
        QMenu menu;
        page.actionMenu(menu);
        chooseItem(menu, caption);
    };
    choose(u"Schlüssel exportieren..."_s);
    EXPECT_FALSE(QFileInfo(file).permissions() & (QFile::ReadGroup | QFile::ReadOther));

    forgetKeys(); // as on another computer
    choose(u"Schlüssel importieren..."_s);
    EXPECT_THAT(messages(), IsEmpty());
    EXPECT_EQ(stored(u"Büro"_s).Password, u"geheim"_s);
}

TEST_F(MailAccountWindows, EnterAndChangeAccounts)
{
    open();
    edit(u"RecordNew"_s, [this](Editor &window) {
        picture(window, u"mailaccount"_s);
        EXPECT_EQ(window.windowTitle(), u"Neuer E-Mail-Account"_s);
        EXPECT_FALSE(window.CBBlindCopy.isEnabled() || window.PMConnectionType.isEnabled() ||
                     window.TFPassword.isEnabled() || window.TFPort.isEnabled());
        type(window, u"Büro"_s);
        window.TFServerName.setText(u"mail.example"_s);
        window.PBOK.click();
        EXPECT_EQ(messages().last(), u"Die E-Mail-Accounts konnten nicht gesichert werden!"_s);
        window.TFAbsenderEMail.setText(u"ich@x"_s);
        EXPECT_TRUE(window.CBBlindCopy.isEnabled());
        window.PBOK.click();
    });
    const cSMTPServer plain = stored(u"Büro"_s);
    EXPECT_EQ(plain.PortNumber, 25);
    EXPECT_EQ(plain.ConnectionType, -1);
    EXPECT_EQ(plain.Benutzer_id, context.GetUserID());

    edit(u"RecordEdit"_s, [](Editor &window) {
        window.CBSSL.click();
        EXPECT_EQ(window.PMConnectionType.currentText(), u"SSL V2/V3 (Standard)"_s);
        EXPECT_EQ(window.PMSMTPConnectionMode.currentText(), u"STARTTLS (Standard)"_s);
        window.PMAuthentication.SelectItem(u"Kennwort"_s);
        window.TFUserName.setText(u"ich"_s);
        picture(window, u"mailaccount_ssl"_s);
        window.PBOK.click();
    });
    const cSMTPServer secure = stored(u"Büro"_s);
    EXPECT_EQ(secure.PortNumber, 465);
    EXPECT_EQ(secure.ConnectionType, 1);
    EXPECT_EQ(secure.SMTPConnectionMode, 0);
    EXPECT_EQ(secure.Authentication, cSMTPServer::Kennwort);
    EXPECT_EQ(secure.UserName, u"ich"_s);

    execute(u"UPDATE SMTPSERVER SET PortNumber = 25, Benutzer_id = 77, GlobalUserScope = 1"_s);
    edit(u"RecordDuplicate"_s, [](Editor &window) {
        EXPECT_TRUE(window.RBUserPort.isChecked());
        EXPECT_EQ(window.TFPort.text(), u"25"_s);
        window.TFBeschreibung.setText(u"Kopie"_s);
        window.PMAuthentication.SelectItem(u"keine"_s);
        EXPECT_EQ(window.TFUserName.text(), u""_s);
        window.PBOK.click();
    });
    const cSMTPServer copy = stored(u"Kopie"_s);
    EXPECT_EQ(copy.PortNumber, 25);
    EXPECT_EQ(copy.Benutzer_id, context.GetUserID());
    EXPECT_THAT(messages(), IsEmpty());
}

TEST_F(MailAccountWindows, TryTheServer)
{
    MailServer server;
    add(u"Büro"_s, context.GetUserID());
    open().LBBrowser.setListIndex(0);
    edit(u"RecordEdit"_s, [&](Editor &window) {
        const auto test = [&] {
            questions.clear();
            window.PBCheckServer.click();
            EXPECT_FALSE(window.PBCheckServer.isEnabled());
            waitUntil([&] { return !window.SMTPServerTest.isInProcess(); });
            EXPECT_TRUE(window.PBCheckServer.isEnabled());
            return asked();
        };
        window.TFServerName.setText(u"127.0.0.1"_s);
        window.RBUserPort.click();
        window.TFPort.SetValue(server.serverPort());
        EXPECT_THAT(test(), IsEmpty());
        EXPECT_EQ(window.SMTPServerTest.LStatus.text(), u"Verbindung hergestellt"_s);
        picture(window, u"mailaccount_test"_s);

        server.answers["MAIL"] = "550 unbekannt";
        ASSERT_EQ(test().size(), 1);
        EXPECT_TRUE(asked()[0].startsWith(u"Authentifizierung am Server fehlgeschlagen."_s));
        EXPECT_TRUE(asked()[0].contains(u"Der Server meldet: 'unbekannt' "_s));
        server.close();
        ASSERT_EQ(test().size(), 1);
        EXPECT_TRUE(asked()[0].startsWith(u"Verbindung zum Server fehlgeschlagen."_s));
        window.PBCancel.click();
    });
    EXPECT_EQ(stored(u"Büro"_s).ServerName, u"mail.example"_s);
}
