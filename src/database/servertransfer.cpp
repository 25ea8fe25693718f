#include "database/servertransfer.h"

#include "core/appdefines.h"
#include "core/files.h"
#include "core/progress.h"
#include "database/copy.h"
#include "database/opendatabase.h"
#include "database/origin.h"
#include "database/server.h"

#include <QFileInfo>
#include <QTemporaryDir>

static const QString downloadFailed = u"Beim Herunterladen vom Server ist ein Fehler aufgetreten"_s;

static Job transferOf(const QString &title, qint64 size)
{
    return {.title = title, .statistic = u"Noch zu übertragende Bytes: "_s, .maximum = size};
}

static bool sendFile(CubeSQLServer &server, const QString &path, ErrorList &errors)
{
    constexpr int chunkSize = 102400;
    const auto failed = [&] {
        return fail(errors, u"Beim Hochladen auf den Server ist ein Fehler aufgetreten: %1(%2)"_s.arg(
                                server.errorMessage(), QString::number(server.errorCode())));
    };
    const auto file = mFileSystem::OpenBinaryFile(path, false, errors);
    if (!file)
        return false;
    if (!server.execute(u"UPLOAD DATABASE "_s + quotedText(QFileInfo(path).fileName())))
        return failed();
    const bool sent =
        runWithProgress(transferOf(u"Datenbank hochladen..."_s, file->size()), [&](Progress &progress) {
            while (!file->atEnd()) {
                const QByteArray chunk = file->read(chunkSize);
                if (chunk.isEmpty())
                    return fail(errors, file->errorString());
                if (!server.sendChunk(chunk))
                    return failed();
                if (!progress.step(chunk.size()))
                    return false;
            }
            return server.sendEndOfChunks() || failed();
        });
    if (!sent)
        server.giveUpTransfer();
    return sent;
}

static bool copyForServer(const Database &database, const QString &path, ErrorList &errors,
                          Progress &progress)
{
    if (!copyDatabase(database, path, errors, progress))
        return false;
    const auto copy = Database::open(path, database.key(), Database::ReadWrite, errors);
    return copy && (originOf(*copy).isEmpty() || forgetOrigin(*copy) || copy->addError(errors));
}

bool serverTransfer::upload(CubeSQLServer &server, const QString &path, ErrorList &errors)
{
    ErrorList unfit;
    const auto database = mOpenDatabase::Open_File(path, Database::ReadWrite, unfit);
    if (!database) {
        return fail(errors, u"Die ausgewählte Datei ist keine für %1 verwendbare Datenbankdatei"_s.arg(
                                mAppDefinesGlobal::GetVersionString(AppText::ProductWithYear)));
    }
    const QString name = QFileInfo(path).fileName();
    const QTemporaryDir folder;
    const QString copy = folder.filePath(name);
    const bool copied =
        runWithProgress({.title = u"Datenbank lesen..."_s, .maximum = 100, .canStop = false},
                        [&](Progress &progress) { return copyForServer(*database, copy, errors, progress); });
    if (!copied || !sendFile(server, copy, errors))
        return false;
    return !mOpenDatabase::IsEncrypted(*database) ||
           server.execute(
               u"SET KEY %1 FOR DATABASE %2"_s.arg(quotedText(database->key()), quotedText(name))) ||
           fail(errors, server.errorMessage());
}

static qint64 sizeOf(CubeSQLServer &server, const QString &database)
{
    for (const Rows::Row row : server.select(u"SHOW DATABASE INFO "_s + quotedText(database))) {
        if (const QString key = row.text(u"Key"_s); key == u"Size" || key == u"dbsize")
            return row.integer(u"Value"_s);
    }
    return 0;
}

bool serverTransfer::download(CubeSQLServer &server, const QString &database, const QString &path,
                              ErrorList &errors)
{
    const qint64 size = sizeOf(server, database);
    if (size == 0)
        return fail(errors, downloadFailed + u'!');
    NewDatabaseFile target(path, server, errors);
    const auto file = mFileSystem::CreateBinaryFile(target.path(), errors);
    if (!file || !file->setPermissions(QFile::ReadOwner | QFile::WriteOwner))
        return fail(errors,
                    u"Die Datei '%1' konnte nicht erstellt werden!"_s.arg(QFileInfo(path).fileName()));
    const auto failed = [&] { return fail(errors, downloadFailed + u": "_s + server.errorMessage()); };
    if (!server.execute(u"DOWNLOAD DATABASE "_s + quotedText(database))) // it begins to send at once
        return failed();
    const auto notWritten = [&] {
        return fail(errors, u"Die Datei '%1' konnte nicht vollständig geschrieben werden!"_s.arg(
                                QFileInfo(path).fileName()));
    };
    const bool received =
        runWithProgress(transferOf(u"Datenbank herunterladen..."_s, size), [&](Progress &progress) {
            for (;;) {
                const auto chunk = server.receiveChunk();
                if (!chunk)
                    return failed();
                if (chunk->isEmpty())
                    return file->commit() ? target.takePlace(errors) : notWritten();
                if (file->write(*chunk) != chunk->size())
                    return notWritten();
                if (!progress.step(chunk->size()))
                    return false;
            }
        });
    if (!received)
        server.giveUpTransfer();
    return received;
}

bool serverTransfer::remove(CubeSQLServer &server, const QString &database, ErrorList &errors)
{
    server.execute(u"STOP DATABASE "_s + quotedText(database));
    return server.execute(u"DROP DATABASE "_s + quotedText(database)) ||
           fail(errors, u"Beim Löschen der Datenbank ist ein Fehler aufgetreten: "_s + server.errorMessage());
}
