// A compiled statement: bind its values, then walk its rows. Parameters count from 1, columns from 0.
#pragma once

#include "core/types.h"

#include <QByteArray>
#include <QDateTime>
#include <QVariant>
#include <memory>

struct sqlite3;
struct sqlite3_stmt;
class Database;
class ServerRowsWriter;
class ServerStatement;

struct CompiledStatement {
    sqlite3_stmt *handle = nullptr;
    bool inUse = false;
    std::unique_ptr<char[]> texts; // that are bound
    qsizetype textsSize = 0;
};

class Statement {
public:
    // Goes back to where the database keeps it, or ends with this object.
    Statement(Database &database, sqlite3_stmt *handle, CompiledStatement *kept);
    Statement(Database &database, std::unique_ptr<ServerStatement> onServer);
    Statement(Statement &&other) noexcept;
    Statement(const Statement &) = delete;
    Statement &operator=(const Statement &) = delete;
    ~Statement();

    void bind(int parameter, const QString &value);
    void bind(int parameter, qint64 value);
    void bind(int parameter, int value) { bind(parameter, qint64(value)); }
    void bind(int parameter, bool value) { bind(parameter, qint64(value)); }
    void bind(int parameter, double value);
    void bind(int parameter, QDate value); // none is the empty text
    void bind(int parameter, const QDateTime &value);
    void bind(int parameter, const QByteArray &value);
    void bind(int parameter, const QVariant &value);
    void bindAll(const QVariantList &values);

    bool next(); // false behind the last row, or when it failed
    bool run();  // to the end; true when it succeeded. Ready for the next values then.
    void reset(); // ready for the next values, also before its last row
    bool ok() const { return m_ok; }

    int columnCount() const; // for a server known with the first row
    QString columnName(int column) const;
    bool isNull(int column) const;
    QString text(int column) const;
    qint64 integer(int column) const;
    double number(int column) const;
    bool flag(int column) const;
    QDate day(int column) const;
    QDateTime moment(int column) const;
    QByteArray bytes(int column) const;
    QVariant value(int column) const;
    void putRow(ServerRowsWriter &rows) const; // the present one, for a client

private:
    template <typename Write>
    void bindText(int parameter, qsizetype longest, Write write);
    bool writes() const;
    bool writeAlone();
    QUtf8StringView cell(int column) const;

    Database &m_database;
    sqlite3_stmt *m_handle;
    CompiledStatement *m_kept;
    std::unique_ptr<ServerStatement> m_onServer; // in place of the handle
    bool m_ok;
};
