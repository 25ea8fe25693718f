#include "app/startup.h"

#include "app/connectserver.h"
#include "app/dbstatus.h"
#include "app/opendatabasent.h"
#include "business/conversion/convert.h"
#include "business/conversion/delivered.h"
#include "business/masterdata/printformupdate.h"
#include "business/users/firstrun.h"
#include "core/programfolders.h"
#include "core/progress.h"
#include "core/session.h"
#include "database/schema.h"
#include "persistence/attachments.h"
#include "persistence/preferences.h"
#include "ui/filechoice.h"

#include <QDir>
#include <QGuiApplication>

using mOpenDatabase::StartChoice;

static bool isHeld(Qt::KeyboardModifiers keys)
{
    return QGuiApplication::queryKeyboardModifiers() & keys;
}

static QString documentFolder()
{
    const QString own = UserDocSupportFolder();
    return own.isEmpty() ? QDir::homePath() : own;
}

static QString GetLocalDatabaseFileForOpen()
{
    return chooseFile(
        {.title = u"Bitte wählen Sie eine lokale Datenbankdatei aus..."_s, .start = documentFolder()});
}

static QString GetLocalDatabaseFileForCreate()
{
    return chooseFile({.kind = FileQuestion::Create,
                       .title = u"Bitte geben Sie den Namen für die neue Datenbankdatei an..."_s,
                       .start = documentFolder() + u"/Travel.sdb"_s});
}

static QString GetLocalDatabaseFileForBackup(const QString &suggested)
{
    return chooseFile({.kind = FileQuestion::Save,
                       .title = u"Sicherheitskopie der Datenbank anlegen..."_s,
                       .start = suggested});
}

static bool ValidateSchema(ErrorList &errors)
{
    return mConvertDatabase::ValidateSchema_Business(errors, GetLocalDatabaseFileForBackup);
}

static std::optional<cCubeSQLServerConnection> GetRemoteDatabaseConnection()
{
    return wConnectServer().choose();
}

bool openDatabase(const StartOptions &options)
{
    QString file = options.file; // until it was tried
    // Over a slow link the preparations take a moment, and the user sees that the program is at work.
    std::unique_ptr<Progress> progress;
    QElapsedTimer time;
    const auto begin = [&](ErrorList &) {
        time.start();
        return true;
    };
    const auto goOn = [&](ErrorList &) {
        constexpr int patience = 200; // ms
        if (!progress && time.hasExpired(patience))
            progress = progressFor({.title = u"Datenbank öffnen..."_s, .canStop = false});
        return true;
    };
    const mOpenDatabase::Opening opening{
        .choose =
            [&](bool autoReopen) {
                progress.reset();
                return file.isEmpty() ? wOpenDatabaseNT(autoReopen).choose()
                                      : StartChoice{StartChoice::OpenLocal, {}, autoReopen};
            },
        .fileForOpen =
            [&] { return file.isEmpty() ? GetLocalDatabaseFileForOpen() : std::exchange(file, {}); },
        .fileForCreate = GetLocalDatabaseFileForCreate,
        .connection = GetRemoteDatabaseConnection,
        .preparations = {ValidateSchema, begin, mOpenDatabase::AddMissingIndices,
                         mConvertDatabase::CatchUpDelivered, goOn, mConvertDatabase::PrintFormUpdate, goOn,
                         mOpenDatabase::InitFirstRun},
        .askAlways = options.askAlways || !file.isEmpty() || isHeld(Qt::AltModifier | Qt::ShiftModifier),
        .noCheck = [&] { return options.noCheck || isHeld(Qt::ControlModifier); },
        .showCheck = std::make_shared<wDBStatus>,
    };
    if (!Open_Database(opening))
        return false;
    DeleteAbandonedItems(*Session::current().business);
    LoadGlobalPreferences();
    return true;
}
