#include "app/commands.h"
#include "app/databasecommands.h"
#include "business/firm/firma.h"
#include "business/users/firstrun.h"
#include "core/userpreferences.h"
#include "mainwindow/contentwindow.h"
#include "persistence/preferences.h"
#include "print/printersetup.h"
#include "ui/filechoice.h"
#include "ui/messagedialog.h"
#include "ui/textlog.h"

#include "database/files.h"
#include "support/drive.h"
#include "support/users.h"

#include <QDir>

struct Commands : DatabaseFiles {
    Session &session = Session::current();
    QStringList asked;
    Answer answer = Answer::Ok;

    void SetUp() override
    {
        session.ask = [this](const Question &question) {
            asked << question.message;
            return answer;
        };
        session.business = create();
        ASSERT_TRUE(session.business && mOpenDatabase::InitFirstRun(errors)) << said();
        cBenutzer administrator{iQueryContext()};
        ASSERT_TRUE(administrator.Load(1, errors)) << said();
        logIn(administrator);
        LoadGlobalPreferences();
        LoadUserPreferences();
    }
    ~Commands() override
    {
        wContentWindow::SchliesseFirmaFenster(0);
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        logOut();
        userPref().clear();
        globalPref().clear();
    }
};

TEST_F(Commands, UserChangesBehindClosedWindows)
{
    cFirma firma{iQueryContext()};
    firma.name = u"Musterfirma"_s;
    ASSERT_TRUE(firma.Save(errors)) << said();
    const QPointer<wContentWindow> first = wContentWindow::OpenFirma(firma.GetRowID());

    answer = Answer::Cancel;
    changeUser();
    EXPECT_TRUE(first && first->isVisible());
    answer = Answer::Ok;
    changeUser();
    EXPECT_FALSE(first && first->isVisible());
    EXPECT_TRUE(currentUser().IsAdmin());
    ASSERT_EQ(wContentWindow::all().size(), 1); // he finds his windows again
    EXPECT_EQ(wContentWindow::GetTop()->GetFirmaID(), firma.GetRowID());
}

TEST_F(Commands, SettingsAreDeletedForOneOrForAll)
{
    const auto stored = [&] {
        return session.business->select(u"SELECT DISTINCT User_ID FROM PREF ORDER BY 1"_s).texts();
    };
    session.business->execute(u"INSERT INTO PREF (Kind, User_ID, Name, Type, Value) "
                              u"VALUES ('pList_cApp', 7, 'a', 'string', 'b')"_s);
    pListUser()->SetBoolean(u"MsgBeep"_s, false);
    pListGlobal()->SetString(u"BackupCycle"_s, u"x"_s);

    answer = Answer::Cancel;
    deleteSettings();
    EXPECT_TRUE(pListUser()->HasKey(u"MsgBeep"_s));
    answer = Answer::Ok;
    deleteSettings();
    EXPECT_EQ(stored(), (QStringList{u"-1"_s, u"7"_s}));
    EXPECT_FALSE(pListUser()->HasKey(u"MsgBeep"_s));
    answer = Answer::Other;
    deleteSettings();
    EXPECT_EQ(stored(), QStringList());
    EXPECT_EQ(asked.last(), u"Die Einstellungen wurden gelöscht!"_s);
}

TEST_F(Commands, DatabaseIsDuplicatedAndChecked)
{
    QStringList suggested;
    chooseFile = [&](const FileQuestion &question) {
        suggested << question.start.section(u'/', -1);
        return suggested.size() == 1 ? path(u"Kopie.sdb"_s) : QString();
    };
    duplicateDatabase();
    ASSERT_TRUE(findWindow<wTextLog>());
    EXPECT_TRUE(findWindow<wTextLog>()->EFProtocol.text().endsWith(u"Execution completed."_s));
    findWindow<wTextLog>()->close();
    EXPECT_EQ(suggested, (QStringList{u"Duplikat von t.sdb"_s, u"Protokoll_.rtf"_s}));
    EXPECT_THAT(messages(shown), testing::IsEmpty()); // also without a firm
    EXPECT_TRUE(mOpenDatabase::Open_Database_Local(path(u"Kopie.sdb"_s), errors)) << said();

    checkDatabase();
    EXPECT_TRUE(findWindow<wTextLog>()->EFProtocol.text().endsWith(
        u"Es wurden keine Fehler in der Datenbankstruktur gefunden."_s));
    findWindow<wTextLog>()->close();
}

TEST_F(Commands, PaperIsChosenAnewWhenAllOfItWasDeleted)
{
    int chosen = 0;
    const auto dialog = std::exchange(PageSetupDialog, [&](PrinterSetup &) { return ++chosen > 0; });
    choosePaper();
    deletePapers();
    EXPECT_EQ(asked, (QStringList{u"Möchten Sie alle vorhandenen Papierformate löschen?"_s,
                                  u"Es wurden 2 Papierformatdateien gelöscht!"_s}));
    EXPECT_EQ(chosen, 2);
    answer = Answer::Cancel;
    deletePapers();
    EXPECT_EQ(mPrint::DeletePrinterSetups(), 2);
    PageSetupDialog = dialog;

    showSQLiteVersion();
    EXPECT_TRUE(asked.last().endsWith(u"\nJournal-Mode: wal"_s));
}

TEST_F(Commands, FolderOfTheDatabaseOpensOnlyWhenItIsWanted)
{
    QString opened;
    session.openFile = [&](const QString &path) {
        opened = path;
        return true;
    };
    session.ask = [](const Question &question) { return cMessageDialog(question).ShowMessage(); };
    {
        const InModal<cMessageDialog> dialog([](cMessageDialog &window) { press(window, Qt::Key_Escape); });
        showDatabaseLocation();
        EXPECT_EQ(opened, QString());
    }
    const InModal<cMessageDialog> dialog([](cMessageDialog &window) { window.PBOther.click(); });
    showDatabaseLocation();
    EXPECT_EQ(opened, folder.path());
}

TEST_F(Commands, RightsAreAskedForFirst)
{
    const LoggedIn guest(storedUser(u"gast"_s, cBenutzerZugriff::Eingeschraenkt));
    deleteSettings();
    reorganiseDatabase();
    duplicateDatabase();
    EXPECT_TRUE(asked.isEmpty());
    EXPECT_EQ(shown.size(), 3);
}
