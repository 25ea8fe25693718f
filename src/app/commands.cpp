#include "app/commands.h"

#include "app/login.h"
#include "app/manuals.h"
#include "app/quitting.h"
#include "content/contentwindow.h"
#include "core/session.h"
#include "database/backup.h"
#include "database/duplicate.h"
#include "database/localfiles.h"
#include "database/maintenance.h"
#include "database/opendatabase.h"
#include "database/serverconnection.h"
#include "persistence/preferences.h"
#include "records/currentuser.h"
#include "records/firma.h"
#include "ui/controls.h"
#include "ui/filechoice.h"
#include "ui/textlog.h"

#include <QDesktopServices>
#include <QFileInfo>
#include <QProcess>
#include <QStandardPaths>
#include <QUrl>

namespace {

RowId currentFirm()
{
    const auto *window = wContentWindow::GetTop();
    return window ? window->GetFirmaID() : 0;
}

void showFirm(RowId firma)
{
    const auto windows = wContentWindow::ofFirma(firma);
    if (windows.isEmpty())
        wContentWindow::OpenFirma(firma);
    else
        windows.last()->toFront();
}

QString chooseBackupFolder()
{
    return chooseFile({.kind = FileQuestion::Folder,
                       .title = u"Bitte wählen Sie einen Ordner für die Datensicherung aus..."_s,
                       .start = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation)});
}

// The first that is installed.
QString programOf(const QStringList &candidates)
{
    for (const QString &name : candidates) {
        if (const QString path = QStandardPaths::findExecutable(name); !path.isEmpty())
            return path;
    }
    return {};
}

const QString &calculator()
{
    static const QString path = programOf(
        {u"gnome-calculator"_s, u"kcalc"_s, u"qalculate-gtk"_s, u"galculator"_s, u"mate-calc"_s, u"xcalc"_s});
    return path;
}

const QString &notes()
{
    static const QString path =
        programOf({u"sticky"_s, u"knotes"_s, u"xpad"_s, u"gnote"_s, u"indicator-stickynotes"_s});
    return path;
}

} // namespace

void fillFirmMenu(QMenu &menu)
{
    menu.clear();
    ErrorList errors; // the firm management shows them
    const RowId current = currentFirm();
    for (const cFirma &firma : cFirma::GetList(iQueryContext(), errors)) {
        const RowId id = firma.GetRowID();
        QAction *item = menu.addAction(plainCaption(firma.name), [id] { showFirm(id); });
        item->setCheckable(true);
        item->setChecked(id == current);
    }
}

void fillManualMenu(QMenu &menu)
{
    menu.clear();
    addManuals(menu);
}

void cloneWindow()
{
    if (auto *window = wContentWindow::GetTop())
        window->CloneFenster(window->contentAktuell() ? window->contentAktuell()->bereichIdent()
                                                      : Content::KeineAuswahl);
}

void closeWindow()
{
    if (auto *window = cWindowDokument::frontMost())
        window->close();
}

void zoomWindow()
{
    if (auto *window = cWindowDokument::frontMost())
        window->setWindowState(window->windowState() ^ Qt::WindowMaximized);
}

void minimiseWindow()
{
    if (auto *window = cWindowDokument::frontMost())
        window->showMinimized();
}

void changeUser()
{
    const Question question{.message =
                                u"Möchten Sie die aktuelle Firma schließen und sich danach neu anmelden?"_s,
                            .icon = Question::Caution};
    if (currentFirm() && Session::current().ask(question) != Answer::Ok)
        return;
    wContentWindow::PreferencesSave();
    if (!closeMainWindows())
        return;
    SaveUserPreferences();
    iCurrentFirm::ClearCache();
    login();
}

void deleteSettings()
{
    const Session &session = Session::current();
    if (!grantAccess(Access::EinstellungenLoeschen, currentFirm(), Right::Zugriff, true))
        return;
    const Question own{.message = u"Möchten Sie die Einstellungen löschen?"_s,
                       .ok = u"Löschen"_s,
                       .icon = Question::Caution};
    const Question ownOrAll{.message =
                                u"Möchten Sie nur die eigenen Einstellungen oder aber die Einstellungen "
                                u"aller Benutzer löschen?"_s,
                            .ok = u"Eigene Einstellungen"_s,
                            .other = u"Alle Einstellungen"_s,
                            .icon = Question::Caution};
    const Answer answer = session.ask(currentUser().IsAdmin() ? ownOrAll : own);
    if (answer == Answer::Cancel)
        return;
    wContentWindow::PreferencesClear();
    ErrorList errors;
    const RowId whose = answer == Answer::Other ? cBLFunctions::everybody : session.userId;
    if (cBLFunctions::PrefsDeleteUser(whose, errors))
        return session.showAlert(u"Die Einstellungen wurden gelöscht!"_s);
    fail(errors, u"Beim Löschen der Einstellungen sind Fehler aufgetreten!"_s);
    session.showErrors(errors);
}

bool isLocalDatabase()
{
    return !mOpenDatabase::databaseFile().isEmpty();
}

// The settings are saved before, so that the backup holds them, and again with its date.
void askForBackup()
{
    SaveUserPreferences();
    SaveGlobalPreferences();
    AskForBackup(*pListGlobal(), chooseBackupFolder);
    SaveGlobalPreferences();
}

bool backUp()
{
    SaveUserPreferences();
    SaveGlobalPreferences();
    const bool done = DoBackup(*pListGlobal(), chooseBackupFolder, true);
    SaveGlobalPreferences();
    return done;
}

void showDatabaseLocation()
{
    const Session &session = Session::current();
    if (const auto *server = mOpenDatabase::databaseConnectionInfo()) {
        return session.showAlert(u"Verbindung zur entfernten Datenbank:"_s,
                                 server->GetShortConnectionStringWithDB());
    }
    const QString file = mOpenDatabase::databaseFile();
    const Question question{.message = u"Speicherort der lokalen Datenbank:"_s,
                            .explanation = file,
                            .cancel = u"Ordner öffnen"_s,
                            .icon = Question::Caution,
                            .beep = false};
    if (!file.isEmpty() && session.ask(question) == Answer::Cancel)
        QDesktopServices::openUrl(QUrl::fromLocalFile(QFileInfo(file).path()));
}

void checkDatabase()
{
    const QString report = mDatabaseZephon::IntegrityReport();
    openWindow<wTextLog>(u"Meldungen"_s).EFProtocol.setText(report);
}

void reorganiseDatabase()
{
    if (!grantAccess(Access::Reorganisieren, currentFirm(), Right::Zugriff, true))
        return;
    mDatabaseZephon::AskToReorganise(backUp);
    iCurrentFirm::ClearCache();
}

void duplicateDatabase()
{
    const auto &business = Session::current().business;
    if (!business || !grantAccess(Access::Duplizieren, currentFirm(), Right::Zugriff, true))
        return;
    const auto *server = mOpenDatabase::databaseConnectionInfo();
    const QString name =
        server ? server->GetDatabaseName() : QFileInfo(mOpenDatabase::databaseFile()).fileName();
    const QString folder = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
    const QString target = chooseFile({.kind = FileQuestion::Save,
                                       .title = u"Duplizierte Datenbank sichern als ..."_s,
                                       .start = folder + u"/Duplikat von "_s + name});
    if (target.isEmpty())
        return;
    const Question attachments{
        .message = u"Sollen alle Anhänge der Datenbank ebenfalls dupliziert werden?"_s,
        .explanation = u"Ohne Anhänge wird die duplizierte Datenbank unter Umständen erheblich kleiner, dies "
                       u"kann für Supportfälle sinnvoll sein."_s,
        .ok = u"Anhänge duplizieren"_s,
        .cancel = u"Ohne Anhänge"_s,
        .icon = Question::Choice};
    const bool withAttachments = Session::current().ask(attachments) == Answer::Ok;
    QStringList log;
    ErrorList errors;
    mDatabaseZephon::SQLIteDuplicateDB(*business, target, withAttachments, log, errors);
    Session::current().showErrors(errors);
    auto &window = openWindow<wTextLog>(u"Meldungen"_s);
    window.EFProtocol.setText(log.join(u'\n'));
    window.ActivateConfirmSave(iCurrentFirm(iQueryContext(currentFirm())).GetName());
}

void openAddress(AppText address)
{
    QDesktopServices::openUrl(QUrl::fromUserInput(mAppDefinesGlobal::GetVersionString(address)));
}

bool hasCalculator()
{
    return !calculator().isEmpty();
}

void launchCalculator()
{
    QProcess::startDetached(calculator(), {});
}

bool hasNotes()
{
    return !notes().isEmpty();
}

void launchNotes()
{
    QProcess::startDetached(notes(), {});
}
