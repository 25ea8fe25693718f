#include "database/backup.h"

#include "core/datetime.h"
#include "core/files.h"
#include "core/progress.h"
#include "core/savedlocation.h"
#include "core/session.h"
#include "core/settings.h"
#include "core/text.h"
#include "database/copy.h"
#include "database/database.h"
#include "database/filelocks.h"
#include "database/maintenance.h"
#include "database/opendatabase.h"
#include "database/origin.h"

#include <QDir>
#include <algorithm>

static const QString folderKey = u"BackupFolder4"_s;
static const QString lastDateKey = u"LastBackupDate"_s;

bool CheckBackupTime(const cPropertyList &settings)
{
    const QDate last = mString::ConvertSQLStringToDate(settings.GetString(lastDateKey));
    const bool weekly = sameText(Settings::BackupCycle.in(settings), Settings::backupWeekly);
    const qint64 age = last.isValid() ? last.daysTo(mDateTime::GetCurrentDate()) : -1;
    return age >= (weekly ? 7 : 1) || age < 0; // the clock was wrong then
}

QString GetBackupFolder(const cPropertyList &settings)
{
    const QString folder = mFileSystem::FromSaveInfoText(settings.GetString(folderKey));
    return QFileInfo(folder).isDir() ? folder : QString();
}

void SetBackupFolder(cPropertyList &settings, const QString &folder)
{
    settings.SetString(folderKey, mFileSystem::GetSaveInfoText(folder));
}

static void warnOfDatabaseInBackups(const QString &folder)
{
    const QString database = QFileInfo(mOpenDatabase::databaseFile()).absolutePath() + u'/';
    if (!database.startsWith(QFileInfo(folder).absoluteFilePath() + u'/', Qt::CaseInsensitive))
        return;
    Session::current().showAlert(u"Die aktuelle Arbeitsdatenbank liegt innerhalb des definierten "
                                 u"Backup-Ordners, es kann daher zu Problemen "
                                 "bei der Datensicherung kommen! Die Konfiguration sollte entsprechend "
                                 "korrigiert werden! Die Vorgaben zur "
                                 "Datensicherung finden Sie in den Einstellungen unter 'Backup'."_s);
}

static bool isBackupName(const QString &name)
{
    QString moment = name;
    moment.replace(13, 1, u':').replace(16, 1, u':');
    return name.size() == 19 &&
           mDateTime::GetSQLDateTime(mString::ConvertSQLStringToDateTime(moment)) == moment;
}

// The program was ended before anything in it was complete.
static bool isUnfinished(const QDir &backup)
{
    const QStringList names = backup.entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot);
    return std::ranges::all_of(names, [](const QString &name) { return name.contains(u".neu"); });
}

// Several databases may have the same folder, and their files the same name.
static bool hasOrigin(const QString &file, const QString &origin)
{
    ErrorList unreadable;
    if (!QFile::exists(file))
        return false;
    const auto backup = mOpenDatabase::Open_File(file, Database::ReadOnly, unreadable);
    return backup && !origin.isEmpty() && originOf(*backup) == origin;
}

// The one that was just made stays, also when the clock is wrong and calls it the oldest.
static void deleteOldBackups(const QDir &folder, const QString &made, Database &business, int kept,
                             ErrorList &errors)
{
    const QString file = QFileInfo(business.path()).fileName(), origin = originOf(business);
    int newer = 1;
    for (const QString &name :
         folder.entryList(QDir::Dirs | QDir::NoDotAndDotDot, QDir::Name | QDir::Reversed)) {
        const QString backup = folder.filePath(name), copy = backup + u'/' + file;
        const bool unfinished = isUnfinished(QDir(backup));
        if (name == made || !isBackupName(name) || !(unfinished || hasOrigin(copy, origin)))
            continue;
        if (newer < kept) {
            newer += unfinished ? 0 : 1;
            continue;
        }
        ErrorList own;
        if ((unfinished || openAlone(copy)) && mFileSystem::DeleteFileOrFolder(backup, own))
            continue;
        fail(errors, u"Möglicherweise arbeiten Sie direkt mit einem Backup anstelle der Arbeitsdatenbank!"_s);
        errors << own;
    }
}

static bool backUpInto(const QDir &folder, int kept, ErrorList &errors, Progress &progress)
{
    Database &business = *Session::current().business;
    if (!business.isInPlace()) // another file may lie there now
        return business.addError(errors);
    ErrorList damage; // a copy is needed all the more then
    giveOrigin(business, damage);
    const QString name = mDateTime::GetSQLDateTime(mDateTime::GetCurrentDateTime()).replace(u':', u'-');
    if (!folder.mkdir(name))
        return fail(errors, u"Sicherungsordner konnte nicht angelegt werden (Schreibschutz prüfen)!"_s);
    const QString copy = folder.filePath(name + u'/' + QFileInfo(business.path()).fileName());
    bool damaged = false;
    if (!copyDatabase(business, copy, errors, progress, &damaged)) {
        folder.rmdir(name); // it would count as a backup
        return false;
    }
    // What the damaged database has lost may still be in the old ones.
    if (damaged)
        mDatabaseZephon::TellOfDamage();
    else
        deleteOldBackups(folder, name, business, kept, errors);
    return errors.isEmpty();
}

bool DoBackup(cPropertyList &settings, const ChooseFolder &chooseFolder, bool showErrors)
{
    ErrorList errors;
    if (GetBackupFolder(settings).isEmpty()) {
        if (const QString chosen = chooseFolder(); !chosen.isEmpty())
            SetBackupFolder(settings, chosen);
    }
    const QString folder = GetBackupFolder(settings);
    if (folder.isEmpty() || mOpenDatabase::databaseFile().isEmpty()) {
        fail(errors,
             u"Die Datensicherung konnte nicht angelegt werden, da der Zielordner nicht angegeben oder nicht "
             "verfügbar ist!"_s);
    } else {
        warnOfDatabaseInBackups(folder);
        const int kept = std::clamp(Settings::BackupVersions.in(settings), 3, 100);
        runWithProgress({.title = u"Datensicherung erstellen..."_s, .maximum = 100},
                        [&](Progress &progress) { return backUpInto(folder, kept, errors, progress); });
    }
    if (errors.isEmpty()) {
        settings.SetString(lastDateKey, mDateTime::GetSQLDate(mDateTime::GetCurrentDate()));
        return true;
    }
    fail(errors, u"Datensicherung fehlerhaft!"_s);
    if (showErrors)
        Session::current().showErrors(errors);
    return false;
}

bool AskForBackup(cPropertyList &settings, const ChooseFolder &chooseFolder)
{
    const QDate last = mString::ConvertSQLStringToDate(settings.GetString(lastDateKey));
    const Question question{
        .message = u"Möchten Sie jetzt eine Datensicherung durchführen?"_s,
        .explanation = last.isValid() ? u"Die letzte Datensicherung wurde am %1 erstellt."_s.arg(
                                            mDateTime::MidDate(last))
                                      : QString(),
        .icon = Question::Caution,
    };
    return Session::current().ask(question) == Answer::Ok && DoBackup(settings, chooseFolder, true);
}
