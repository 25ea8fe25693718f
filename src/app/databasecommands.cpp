#include "app/databasecommands.h"

#include "app/commands.h"
#include "app/desktop.h"
#include "business/firm/currentfirm.h"
#include "business/users/access.h"
#include "core/programfolders.h"
#include "core/session.h"
#include "database/backup.h"
#include "database/duplicate.h"
#include "database/maintenance.h"
#include "database/opendatabase.h"
#include "database/serverconnection.h"
#include "persistence/preferences.h"
#include "ui/filechoice.h"
#include "ui/textlog.h"

#include <QFileInfo>

// Stored at once, so that also the first backup knows it.
static QString chooseBackupFolder()
{
    const QString folder =
        chooseFile({.kind = FileQuestion::Folder,
                    .title = u"Bitte wählen Sie einen Ordner für die Datensicherung aus..."_s,
                    .start = documentsFolder()});
    if (!folder.isEmpty()) {
        SetBackupFolder(*pListGlobal(), folder);
        SaveGlobalPreferences();
    }
    return folder;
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
                            .cancel = {}, // the Escape key opens nothing
                            .other = u"Ordner öffnen"_s,
                            .icon = Question::Caution,
                            .beep = false};
    if (!file.isEmpty() && session.ask(question) == Answer::Other)
        openWithDesktop(QFileInfo(file).path());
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
    const QString target = chooseFile({.kind = FileQuestion::Save,
                                       .title = u"Duplizierte Datenbank sichern als ..."_s,
                                       .start = documentsFolder() + u"/Duplikat von "_s + name});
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
    const iQueryContext context(currentFirm());
    window.ActivateConfirmSave(context.IsContextOK() ? iCurrentFirm(context).GetName() : QString());
}

void showSQLiteVersion()
{
    Session::current().showAlert(u"SQLite-Version: %1\nJournal-Mode: %2"_s.arg(
        mDatabaseZephon::SQLiteVersion(), mDatabaseZephon::SQLiteJournalMode()));
}
