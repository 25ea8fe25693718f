#include "database/maintenance.h"

#include "core/progress.h"
#include "core/session.h"
#include "core/text.h"
#include "database/copy.h"
#include "database/opendatabase.h"
#include "database/schema.h"
#include "database/serverconnection.h"
#include "database/transaction.h"

#include <QCoreApplication>
#include <QThread>

bool mDatabaseZephon::SQLiteDoCheckpoint(Database &database, ErrorList &errors)
{
    const Rows result = database.select(u"PRAGMA wal_checkpoint(RESTART)"_s);
    if (!result.ok())
        return database.addError(errors);
    return result.isEmpty() || result.first().integer(u"busy"_s) == 0 ||
           fail(errors, u"Die Datenbank wird gerade von einem anderen Programm verwendet!"_s);
}

QStringList mDatabaseZephon::SQLiteIntegrityCheck(Database &database, bool quick)
{
    return database.select(quick ? u"PRAGMA quick_check"_s : u"PRAGMA integrity_check"_s).texts();
}

bool mDatabaseZephon::isSound(Database &database)
{
    return SQLiteIntegrityCheck(database, true) == QStringList{u"ok"_s};
}

void mDatabaseZephon::TellOfDamage()
{
    Session::current().showAlert(
        u"Die Datenbankstruktur scheint fehlerhaft zu sein, die Datenbank sollte überprüft und reorganisiert "
        "werden!"_s,
        u"Die dazu nötigen Funktionen finden Sie im Menü 'Ablage|Datei/Datenbank'. Wenn Sie das Problem "
        u"nicht "
        "lösen können, wenden Sie sich bitte an den Support."_s);
}

static QString answerOf(std::shared_ptr<Database> database, const QString &sql)
{
    if (!database)
        database = Session::current().business;
    return database ? database->select(sql).texts().value(0) : QString();
}

QString mDatabaseZephon::SQLiteJournalMode(std::shared_ptr<Database> database)
{
    return answerOf(std::move(database), u"PRAGMA journal_mode"_s);
}

QString mDatabaseZephon::SQLiteVersion()
{
    return answerOf({}, u"SELECT sqlite_version()"_s);
}

namespace {

struct RunningCheck {
    std::shared_ptr<Database> database;
    std::unique_ptr<QThread> thread;
    QStringList result;
    std::shared_ptr<void> shown;

    ~RunningCheck()
    {
        database->interrupt();
        thread->wait();
    }
};

std::shared_ptr<RunningCheck> runningCheck;

void finishQuickCheck(const std::weak_ptr<RunningCheck> &finished)
{
    const auto check = finished.lock();
    if (!check)
        return;
    runningCheck.reset();
    check->shown.reset();
    if (check->result != QStringList{u"ok"_s})
        mDatabaseZephon::TellOfDamage();
}

} // namespace

void mDatabaseZephon::startQuickCheck(std::shared_ptr<void> shown)
{
    ErrorList errors;
    const auto &business = Session::current().business;
    const auto snapshot = business ? openSnapshot(*business, errors) : nullptr;
    if (!snapshot)
        return;
    runningCheck = std::make_shared<RunningCheck>();
    runningCheck->database = snapshot;
    runningCheck->shown = std::move(shown);
    runningCheck->thread.reset(QThread::create([check = runningCheck.get()] {
        check->result = SQLiteIntegrityCheck(*check->database, true);
        check->database->useIn(*qApp->thread());
    }));
    snapshot->useIn(*runningCheck->thread);
    QObject::connect(runningCheck->thread.get(), &QThread::finished, qApp,
                     [finished = std::weak_ptr(runningCheck)] { finishQuickCheck(finished); });
    runningCheck->thread->start(QThread::LowPriority);
}

void mDatabaseZephon::endQuickCheck()
{
    runningCheck.reset();
}

QString mDatabaseZephon::IntegrityReport()
{
    QString report = u"Database integrity check\n------------------------\n\n"_s;
    const QString file = mOpenDatabase::databaseFile();
    if (const auto *server = mOpenDatabase::databaseConnectionInfo())
        report += u"Remote Database:"_s + server->GetShortConnectionStringWithDB();
    else if (!file.isEmpty())
        report += u"Local Database: "_s + file;
    else
        return report + u"Database is not available!"_s;
    report += u"\n\n"_s;

    const QStringList result =
        runWithProgress({.title = u"Datenbank überprüfen"_s, .canStop = false},
                        [](Progress &) { return SQLiteIntegrityCheck(*Session::current().business, false); });
    if (result.size() == 1 && sameText(result.first(), u"ok"))
        return report + u"Es wurden keine Fehler in der Datenbankstruktur gefunden."_s;
    return report +
           (QStringList{
                u"Die Datenbankstruktur scheint fehlerhaft zu sein, die Datenbank sollte reorganisiert "
                "werden!"_s} +
            result)
               .join(u'\n');
}

bool mDatabaseZephon::DataBaseReorganisieren(Database &database, ErrorList &errors)
{
    {
        Transaction transaction(database, errors);
        if (!transaction.isOpen() || !mOpenDatabase::DropAllIndicesSQLite(database, errors) ||
            !mOpenDatabase::CreateIndizesSQLite(database, errors) || !transaction.commit())
            return false;
    }
    if (!database.execute(u"VACUUM"_s))
        return database.addError(errors);
    ErrorList busy; // the file shrinks later then
    SQLiteDoCheckpoint(database, busy);
    return true;
}

void mDatabaseZephon::AskToReorganise(const std::function<bool()> &backup)
{
    const Session &session = Session::current();
    const Question question{
        .message = u"Möchten Sie jetzt die Datenbank reorganisieren?"_s,
        .explanation =
            u"Diese Aktion kann den belegten Speicherplatz optimieren und Fehler in der Datenstruktur "
            "beheben. Die Anwendung sollte nach der Reorganisation beendet und neu gestartet werden!"_s,
        .ok = u"Reorganisieren"_s,
        .icon = Question::Caution,
    };
    if (!session.business || session.ask(question) != Answer::Ok)
        return;
    if (!mOpenDatabase::databaseFile().isEmpty() && !backup()) {
        session.showAlert(u"Die Reorganisation wurde abgebrochen!"_s);
        return;
    }
    endQuickCheck();
    ErrorList errors;
    if (runWithProgress({.title = u"Datenbank reorganisieren"_s, .canStop = false},
                        [&](Progress &) { return DataBaseReorganisieren(*session.business, errors); })) {
        session.showAlert(
            u"Die Reorganisation war erfolgreich! Die Anwendung sollte beendet und neu gestartet werden."_s);
        return;
    }
    fail(errors, u"Bei der Reorganisation sind Fehler aufgetreten!"_s);
    session.showErrors(errors);
}
