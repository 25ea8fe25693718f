#include "database/server.h"

#include "core/datetime.h"
#include "core/files.h"
#include "core/installation.h"
#include "core/json.h"
#include "core/password.h"
#include "core/progress.h"
#include "database/copy.h"
#include "database/opendatabase.h"

#include <QDir>
#include <QRegularExpression>
#include <QUuid>
#include <sqlite3.h>

namespace {

enum ServerError { Refused = 800, Locked = 801, Lost = 820 };

const QString lostMessage = u"Die Verbindung zum Datenbankserver ging verloren."_s;
const QString notStored = u"Der Server konnte die Datenbank nicht speichern."_s;
const QString accountsFile = u"Server.json"_s;
const QString serverVersion = u"5.6.0"_s;

std::optional<Dictionary> serverSettings(const QString &folder, ErrorList &errors)
{
    const auto content = mFileSystem::ReadFile(folder + u'/' + accountsFile, errors);
    return content ? objectFromJson(QString::fromUtf8(*content)) : std::nullopt;
}

bool copyOf(const QString &path, const QString &target, ErrorList &errors)
{
    const auto source = mOpenDatabase::Open_File(path, Database::ReadWrite, errors);
    Progress silent;
    return source && copyDatabase(*source, target, errors, silent);
}

} // namespace

// Hidden from the list, and no other client's, who may send or fetch the same database.
QString CubeSQLServer::temporaryFile(const QString &database) const
{
    return u"%1/.%2 %3"_s.arg(m_folder, database, QUuid::createUuid().toString(QUuid::WithoutBraces));
}

CubeSQLServer::~CubeSQLServer()
{
    dropTransfer();
}

// One that ended early leaves nothing behind.
void CubeSQLServer::dropTransfer()
{
    if (m_transfer.isOpen())
        m_transfer.remove();
}

bool CubeSQLServer::addAccount(const QString &folder, const QString &user, const QString &password,
                               ErrorList &errors)
{
    const QString path = folder + u'/' + accountsFile;
    Dictionary settings;
    if (QFile::exists(path)) {
        const auto stored = serverSettings(folder, errors);
        if (!stored)
            return fail(errors, u"Die Datei '%1' ist nicht lesbar!"_s.arg(path));
        settings = *stored;
    }
    auto accounts = settings.value(u"Benutzer"_s).value<Dictionary>();
    accounts.set(user, hashPassword(password));
    settings.set(u"Benutzer"_s, QVariant::fromValue(accounts));
    return mFileSystem::WriteFile(path, toJson(QVariant::fromValue(settings)).toUtf8(), errors,
                                  mFileSystem::OnlyOwner);
}

bool CubeSQLServer::connect(ErrorList &errors)
{
    close(); // the database belonged to the old connection
    m_folder.clear();
    const QString folder = installation::serverFolder(m_connection.host, errors);
    if (folder.isEmpty()) {
        return fail(errors, Refused,
                    u"Der Server '%1' ist nicht bekannt! Server werden in der Datei '%2' eingetragen."_s.arg(
                        m_connection.host, installation::settingsFile()));
    }
    const auto settings = serverSettings(folder, errors);
    if (!settings)
        return fail(errors, Lost, u"Der Server '%1' ist nicht erreichbar!"_s.arg(m_connection.host));
    const QString hash = settings->value(u"Benutzer"_s).value<Dictionary>().text(m_connection.user);
    if (!isPassword(m_connection.password, hash))
        return fail(errors, Refused, u"Der Benutzername oder das Kennwort ist falsch!"_s);
    m_folder = folder;
    return true;
}

bool CubeSQLServer::openDatabase(ErrorList &errors)
{
    const Rows info = select(u"SHOW INFO"_s);
    if (!info.ok())
        return addError(errors);
    QString version;
    for (const Rows::Row row : info) {
        if (row.text(u"key"_s) == u"server_version")
            version = row.text(u"value"_s).left(3);
    }
    if (!QStringList{u"5.0"_s, u"5.5"_s, u"5.6"_s}.contains(version)) {
        fail(errors, u"Diese Anwendung benötigt den cubeSQL-Server in der Version 5.0, 5.5 oder 5.6,"_s);
        fail(errors, u"der ausgewählte Server hat jedoch die Version "_s + version + u'.');
        return fail(errors, u"Die Datenbank-Verbindung kann nicht verwendet werden!"_s);
    }
    m_connection.serverVersion = version;
    execute(u"DISABLE MVCC;"_s);
    execute(u"SET PREFERENCE AUTOMATIC_ROWID_ENABLED TO ON;"_s);
    if (!execute(u"USE DATABASE "_s + quotedText(m_connection.database)))
        return addError(errors);
    select(u"PRAGMA cache_size = 20000"_s);
    select(u"PRAGMA busy_timeout = 30000"_s);
    return true;
}

bool CubeSQLServer::ReconnectRecommed() const
{
    return errorCode() == 810 || errorCode() == Lost || errorCode() == 830;
}

bool CubeSQLServer::execute(const QString &sql, const QVariantList &values)
{
    const auto answered = answer(sql);
    return answered ? answered->ok() : Database::execute(sql, values);
}

Rows CubeSQLServer::select(const QString &sql, const QVariantList &values)
{
    const auto answered = answer(sql);
    return answered ? *answered : Database::select(sql, values);
}

Rows CubeSQLServer::refuse(int code, const QString &message)
{
    setFailure(code, message);
    return {};
}

// Nothing when it is no command of the server but SQL for its database.
std::optional<Rows> CubeSQLServer::answer(const QString &sql)
{
    static const QRegularExpression commands(
        u"^(PING|SHOW|DISABLE MVCC|SET (PREFERENCE|KEY)|BACKUP NOW|(UN)?LOCK RECORD|(USE|STOP|DROP|UPLOAD|DOWNLOAD) DATABASE)\\b"_s,
        QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression quoted(u"'((?:[^']|'')*)'"_s);
    if (!commands.match(sql).hasMatch())
        return {};
    if (!isConnected() || !QFile::exists(m_folder + u'/' + accountsFile) || (isOpen() && !isInPlace()))
        return refuse(Lost, lostMessage);

    setFailure(SQLITE_OK, {});
    QStringList texts;
    for (const QRegularExpressionMatch &match : quoted.globalMatch(sql))
        texts << match.captured(1).replace(u"''"_s, u"'"_s);
    QString command = sql.toUpper().remove(u';');
    command.replace(quoted, u"?"_s);
    return command.startsWith(u"SHOW") ? show(command, texts.value(0)) : change(command, texts);
}

static QStringList databasesIn(const QString &folder)
{
    QStringList names;
    for (const QString &name : QDir(folder).entryList(QDir::Files, QDir::Name)) {
        if (name != accountsFile && !name.endsWith(u"-wal") && !name.endsWith(u"-shm"))
            names << name;
    }
    return names;
}

Rows CubeSQLServer::show(const QString &command, const QString &database)
{
    if (command == u"SHOW INFO")
        return Rows({u"key"_s, u"value"_s}, {{u"server_version"_s, serverVersion}});
    if (command == u"SHOW PREFERENCE SERVER_NAME")
        return Rows({u"Value"_s}, {{m_connection.host}});
    if (command == u"SHOW DATABASE INFO ?" && databasesIn(m_folder).contains(database))
        return Rows({u"Key"_s, u"Value"_s}, {{u"Size"_s, QFileInfo(m_folder + u'/' + database).size()}});
    if (command != u"SHOW DATABASES WITH DETAILS" && command != u"SHOW DATABASES")
        return refuse(Refused, u"Der Server kennt den Befehl nicht: "_s + command);
    QList<QVariantList> rows;
    ErrorList errors;
    for (const QString &name : databasesIn(m_folder))
        rows << QVariantList{name, !Database::open(m_folder + u'/' + name, {}, ReadOnly, errors)};
    return Rows({u"Databasename"_s, u"Encrypted"_s}, rows);
}

Rows CubeSQLServer::change(const QString &command, const QStringList &texts)
{
    const Rows done({}, {});
    static const QRegularExpression record(u"^(UN)?LOCK RECORD (\\d+ ON TABLE \\w+)$"_s);
    if (const auto lock = record.match(command); lock.hasMatch())
        return lockRecord(lock.captured(2), lock.hasCaptured(1))
                   ? done
                   : refuse(Locked, u"Der Datensatz ist gesperrt!"_s);
    if (!command.contains(u'?'))
        return done; // settings that a folder does not have

    // Only a name that the server itself lists leads to a file.
    const QString name = texts.last();
    const bool exists = databasesIn(m_folder).contains(name);
    if (command == u"UPLOAD DATABASE ?") {
        if (exists || name != QFileInfo(name).fileName() || name.startsWith(u'.'))
            return refuse(Refused, u"Der Server nimmt keine Datenbank mit dem Namen '%1' an!"_s.arg(name));
        return beginUpload(name) ? done : refuse(Refused, m_transfer.errorString());
    }
    if (!exists)
        return refuse(Refused, u"Die Datenbank '%1' ist auf dem Server nicht vorhanden!"_s.arg(name));
    ErrorList errors;
    return changeDatabase(command, name, texts.first(), errors)
               ? done
               : refuse(Refused, cErrorLog::LogToString(errors));
}

bool CubeSQLServer::changeDatabase(const QString &command, const QString &name, const QString &key,
                                   ErrorList &errors)
{
    const QString path = m_folder + u'/' + name;
    if (command == u"USE DATABASE ?") {
        const auto probe = mOpenDatabase::Open_File(path, ReadWrite, errors);
        return probe && openFile(path, probe->key(), ReadWrite, errors);
    }
    if (command == u"SET KEY ? FOR DATABASE ?")
        return Database::open(path, key, ReadOnly, errors) != nullptr;
    if (command == u"DOWNLOAD DATABASE ?")
        return beginDownload(name, errors);
    if (command == u"BACKUP NOW ?")
        return backUp(name, errors);
    if (command == u"DROP DATABASE ?") {
        removeDatabaseFile(path);
        return !QFile::exists(path) || fail(errors, u"Der Server konnte die Datenbank nicht löschen."_s);
    }
    return true;
}

bool CubeSQLServer::backUp(const QString &name, ErrorList &errors) const
{
    const QString folder = mFileSystem::CreateFolder(m_folder, errors, {u"Backups"_s});
    const QString moment = mDateTime::GetSQLDateTime(mDateTime::GetCurrentDateTime()).replace(u':', u'-');
    return !folder.isEmpty() && copyOf(m_folder + u'/' + name, folder + u'/' + moment + u' ' + name, errors);
}

// Until it is unlocked, or this client ends.
bool CubeSQLServer::lockRecord(const QString &record, bool unlock)
{
    if (unlock)
        return m_locks.erase(record) > 0;
    auto lock = std::make_unique<QLockFile>(u"%1/.%2 %3.lock"_s.arg(m_folder, m_connection.database, record));
    lock->setStaleLockTime(0);
    return lock->tryLock() && m_locks.emplace(record, std::move(lock)).second;
}

// --- Whole databases in pieces

bool CubeSQLServer::beginUpload(const QString &name)
{
    dropTransfer();
    m_target = m_folder + u'/' + name;
    m_transfer.setFileName(temporaryFile(name));
    return m_transfer.open(QIODevice::WriteOnly, QFile::ReadOwner | QFile::WriteOwner);
}

bool CubeSQLServer::beginDownload(const QString &name, ErrorList &errors)
{
    dropTransfer();
    m_transfer.setFileName(temporaryFile(name));
    return copyOf(m_folder + u'/' + name, m_transfer.fileName(), errors) &&
           m_transfer.open(QIODevice::ReadOnly);
}

bool CubeSQLServer::sendChunk(const QByteArray &chunk)
{
    return m_transfer.write(chunk) == chunk.size() || setFailure(Refused, notStored);
}

bool CubeSQLServer::sendEndOfChunks()
{
    if (m_transfer.flush() && m_transfer.rename(m_target)) // the disk may be full only now
        return true;
    m_transfer.remove();
    return setFailure(Refused, notStored);
}

std::optional<QByteArray> CubeSQLServer::receiveChunk()
{
    constexpr int size = 102400;
    const QByteArray chunk = m_transfer.read(size);
    if (!chunk.isEmpty())
        return chunk;
    const bool failed = m_transfer.error() != QFileDevice::NoError;
    if (failed)
        setFailure(Refused, m_transfer.errorString());
    m_transfer.remove();
    return failed ? std::nullopt : std::optional(chunk);
}
