#include "views/settings/voreinstellungen.h"

#include "core/files.h"
#include "database/backup.h"
#include "database/localfiles.h"
#include "persistence/preferences.h"
#include "ui/filechoice.h"

#include "support/answers.h"
#include "support/drive.h"
#include "testdatabase.h"

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

struct Voreinstellungen : BusinessDatabase, Answers {
    QString folder; // that the user chooses; empty: he cancels

    Voreinstellungen()
    {
        Session::current().userId = 1;
        LoadGlobalPreferences();
        LoadUserPreferences();
        chooseFile = [this](const FileQuestion &) { return folder; };
    }
    ~Voreinstellungen() override
    {
        userPref().clear();
        globalPref().clear();
    }

    static void confirm(const std::function<void(wVoreinstellungen &)> &change)
    {
        wVoreinstellungen window;
        window.showModal();
        change(window);
        window.PBOK.click();
        EXPECT_FALSE(window.isVisible());
        LoadUserPreferences(); // as the next start finds them
        LoadGlobalPreferences();
    }
};

TEST_F(Voreinstellungen, CountOnceTheyAreConfirmed)
{
    const auto change = [](wVoreinstellungen &window) {
        EXPECT_TRUE(window.Eingabedialoge.CBReturnIsTab.isChecked());
        window.Eingabedialoge.CBReturnIsTab.setChecked(false);
        window.Eingabedialoge.CBTastaturBedienung.setChecked(true);
        window.Listendarstellung.PMKoNrStellen.SelectItem(u"7"_s);
        window.BackupLocal.PMIntervall.SelectItem(u"1 x Wöchentlich"_s);
    };
    {
        wVoreinstellungen window;
        window.showModal();
        change(window);
        press(window, Qt::Key_Escape);
        EXPECT_FALSE(window.isVisible());
    }
    EXPECT_FALSE(pListUser()->HasKey(u"ReturnIsTab"_s));
    confirm(change);
    EXPECT_FALSE(pListUser()->GetBoolean(u"ReturnIsTab"_s, true));
    EXPECT_TRUE(pListUser()->GetBoolean(u"TastaturBedienung"_s));
    EXPECT_EQ(pListUser()->Value(u"KoNrStellen"_s), QVariant(7));
    EXPECT_EQ(pListGlobal()->GetString(u"BackupCycle"_s), u"1 x Wöchentlich"_s);

    confirm([](wVoreinstellungen &window) {
        EXPECT_FALSE(window.Eingabedialoge.CBReturnIsTab.isChecked());
        EXPECT_EQ(window.Listendarstellung.PMKoNrStellen.currentText(), u"7"_s);
        EXPECT_EQ(window.DruckenPDF.PMResolution.currentText(), u"unbegrenzt"_s);
        window.PBStandard.click();
        EXPECT_TRUE(window.Eingabedialoge.CBReturnIsTab.isChecked());
        EXPECT_FALSE(pListUser()->GetBoolean(u"ReturnIsTab"_s, true));
    });
    EXPECT_TRUE(pListUser()->GetBoolean(u"ReturnIsTab"_s));
    EXPECT_EQ(pListUser()->GetInteger(u"KoNrStellen"_s), 4);
    EXPECT_EQ(pListUser()->GetInteger(u"MaxPrintResolution_1"_s), 600);
    EXPECT_EQ(pListGlobal()->GetString(u"BackupCycle"_s), u"1 x Täglich (empfohlen)"_s);
}

TEST_F(Voreinstellungen, WithoutARowAreCorrected)
{
    pListUser()->SetInteger(u"KoNrStellen"_s, 10);
    pListGlobal()->SetInteger(u"BackupVersions"_s, 40);
    confirm([](wVoreinstellungen &) {});
    EXPECT_EQ(pListUser()->GetInteger(u"KoNrStellen"_s), 4);
    EXPECT_EQ(pListGlobal()->GetInteger(u"BackupVersions"_s), 50);
}

TEST_F(Voreinstellungen, OpenAtTheLastArea)
{
    wVoreinstellungen window;
    EXPECT_EQ(window.panes.shownName(), u"Allgemein"_s);
    EXPECT_EQ(texts(window.panes.list(), 0),
              (QStringList{u"Allgemein"_s, u"Eingabedialoge"_s, u"Listendarstellung"_s, u"Drucken und PDF"_s,
                           u"Datensicherung"_s, u"Erweitert"_s}));
    window.showModal();
    picture(window, u"einstellungen0"_s);
    for (int row = 1; row < window.panes.list().ListCount(); ++row) {
        press(window, Qt::Key_Down);
        picture(window, u"einstellungen%1"_s.arg(row));
    }
    EXPECT_TRUE(window.Erweitert.isVisible());
    EXPECT_FALSE(window.Allgemein.isVisible());
    EXPECT_EQ(wVoreinstellungen().panes.shownName(), u"Erweitert"_s);
    GetUserPrefInstance(u"pList_wVoreinstellungen"_s)->SetString(u"LastPrefPane"_s, u"Debug-Optionen"_s);
    EXPECT_EQ(wVoreinstellungen().panes.shownName(), u"Allgemein"_s);
}

TEST_F(Voreinstellungen, KeepTheFolderOfTheBackups)
{
    const QTemporaryDir place;
    const QString drive = place.filePath(u"Laufwerk"_s);
    ASSERT_TRUE(QDir().mkpath(drive));
    confirm([&](wVoreinstellungen &window) {
        cPrefPaneBackupLocal &pane = window.BackupLocal;
        window.panes.list().SelectItem(u"Datensicherung"_s);
        EXPECT_TRUE(pane.LABHinweise.isVisible());
        folder = drive;
        pane.EFSicherungsOrdner.BBWaehlen.click();
        folder.clear();
        pane.EFSicherungsOrdner.BBWaehlen.click();
        EXPECT_EQ(pane.EFSicherungsOrdner.text(), drive);
        EXPECT_FALSE(pane.LABHinweise.isVisible());
        pane.CBSilentQuitBackupAuto.setChecked(true);
        pane.CBSicherungVorschlagen.setChecked(false);
        EXPECT_FALSE(pane.CBSilentQuitBackupAuto.isChecked() || pane.PMIntervall.isEnabled());
    });
    EXPECT_EQ(GetBackupFolder(*pListGlobal()), drive);

    ASSERT_TRUE(QDir().rmdir(drive)); // it isn't connected
    confirm(
        [](wVoreinstellungen &window) { EXPECT_EQ(window.BackupLocal.EFSicherungsOrdner.text(), u""_s); });
    ASSERT_TRUE(QDir().mkdir(drive));
    EXPECT_EQ(GetBackupFolder(*pListGlobal()), drive);

    confirm([](wVoreinstellungen &window) { window.PBStandard.click(); });
    EXPECT_EQ(GetBackupFolder(*pListGlobal()), QString());
}

TEST_F(Voreinstellungen, OfAnotherResolutionNeedOtherPaper)
{
    QFile paper(mFileSystem::supportFolder() + u"/pSetup_Liste_1"_s);
    ASSERT_TRUE(paper.open(QFile::WriteOnly));
    confirm([](wVoreinstellungen &) {});
    EXPECT_TRUE(paper.exists());
    confirm([](wVoreinstellungen &window) { window.DruckenPDF.PMResolution.SelectItem(u"300 dpi"_s); });
    EXPECT_FALSE(paper.exists());
}

TEST_F(Voreinstellungen, ShowWarningsAgain)
{
    pListGlobal()->SetBoolean(u"Warning_x"_s, true);
    confirm([this](wVoreinstellungen &window) {
        window.Allgemein.CBBeep.setChecked(false);
        window.Allgemein.PBResetWarnings.click();
        EXPECT_EQ(messages(), QStringList());
        EXPECT_FALSE(pListGlobal()->HasKey(u"Warning_x"_s));
        EXPECT_FALSE(window.Allgemein.CBBeep.isChecked());
    });
    EXPECT_FALSE(pListUser()->GetBoolean(u"MsgBeep"_s, true));
    execute(u"INSERT INTO PREF (Kind, User_ID, Name) VALUES ('k', 6, 'Warning_y')"_s);
    execute(u"CREATE TRIGGER broken BEFORE DELETE ON PREF BEGIN SELECT RAISE(FAIL, 'kaputt'); END"_s);
    wVoreinstellungen().Allgemein.PBResetWarnings.click();
    EXPECT_EQ(messages().last(), u"Beim Zurücksetzen der Warnungen sind Fehler aufgetreten!"_s);
}

TEST_F(Voreinstellungen, OfThisComputerStandInItsFile)
{
    cPrefPaneDebug pane;
    EXPECT_FALSE(pane.CBAutoReconnect.isEnabled()); // there is no server
    pane.CBDatabaseCheck.setToDefault();
    pane.CBDatabaseCheck.save();
    EXPECT_TRUE(localPref().GetBooleanValue(u"DatabaseCheck"_s));
    localPref().DeleteKey(u"DatabaseCheck"_s);
    pane.CBDatabaseCheck.load();
    EXPECT_FALSE(pane.CBDatabaseCheck.isChecked());
}
