// A folder for database files, and an installation and settings of its own in it.
#pragma once

#include "core/installation.h"
#include "core/session.h"
#include "database/database.h"
#include "database/localfiles.h"
#include "database/opendatabase.h"
#include "database/server.h"
#include "support/databaseserver.h"

#include <QDir>
#include <QFile>
#include <QTemporaryDir>
#include <gmock/gmock.h>

struct DatabaseFiles : testing::Test {
    QTemporaryDir folder;
    ErrorList errors;

    const QByteArray home = qgetenv("HOME");
    const Session before = Session::current();

    DatabaseFiles()
    {
        qputenv("HOME", folder.path().toUtf8());
        qputenv("REISEKOSTEN_INSTALLATION", folder.filePath(u"Installation.json"_s).toUtf8());
        Session::current().showErrors = [this](const ErrorList &list) { shown << list; };
    }
    ~DatabaseFiles() override
    {
        mOpenDatabase::Close_All();
        dbRecentItems().reset();
        Session::current() = before;
        qputenv("HOME", home);
        qunsetenv("REISEKOSTEN_INSTALLATION");
    }

    QString path(const QString &name = u"t.sdb"_s) const { return folder.filePath(name); }
    std::shared_ptr<Database> create(const QString &name = u"t.sdb"_s)
    {
        return mOpenDatabase::Create_Database_Local(path(name), errors);
    }
    // With the database "Travel".
    void createServer()
    {
        served = std::make_unique<DatabaseServer>();
        ASSERT_TRUE(mOpenDatabase::Create_Database_Local(served->path(u"Travel"_s), errors)) << said();
    }
    void write(const QString &name, const QByteArray &content) const
    {
        QFile file(path(name));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly) && file.write(content) == content.size());
    }
    QByteArray content(const QString &name) const
    {
        QFile file(path(name));
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray("nichts");
    }
    // The first page of a table becomes unreadable; nobody may have the database open.
    void damage(const QString &name, const QString &table)
    {
        auto database = mOpenDatabase::Open_Database_Local(path(name), errors);
        ASSERT_TRUE(database);
        const Rows roots = database->select(u"SELECT rootpage FROM sqlite_master WHERE name = ?"_s, {table});
        const qint64 page = roots.texts().value(0).toLongLong();
        database.reset();
        constexpr int pageSize = 4096;
        QByteArray damaged = content(name);
        write(name, damaged.replace((page - 1) * pageSize, pageSize, QByteArray(pageSize, '\x7f')));
    }
    void useKey(const QByteArray &key) const
    {
        write(u"Installation.json"_s, "{\"Schluessel\": \"" + key + "\"}");
    }

    QStringList messages(const ErrorList &list) const
    {
        QStringList result;
        for (const cErrorLog &error : list)
            result << error.msg;
        return result;
    }
    std::string said() const { return cErrorLog::LogToString(errors).toStdString(); }

    ErrorList shown;
    std::unique_ptr<DatabaseServer> served;
};
