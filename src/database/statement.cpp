#include "database/statement.h"

#include "core/datetime.h"
#include "database/database.h"

#include <QStringEncoder>
#include <QVarLengthArray>
#include <sqlite3.h>

Statement::Statement(Database &database, sqlite3_stmt *handle, CompiledStatement *kept)
    : m_database(database),
      m_handle(handle),
      m_kept(kept),
      m_ok(handle)
{
}

Statement::Statement(Statement &&other) noexcept
    : m_database(other.m_database),
      m_handle(std::exchange(other.m_handle, nullptr)),
      m_kept(other.m_kept),
      m_ok(other.m_ok)
{
}

Statement::~Statement()
{
    if (!m_handle)
        return;
    // The connection may have been closed or replaced meanwhile.
    const bool current = sqlite3_db_handle(m_handle) == m_database.handle();
    if (m_kept && current) {
        sqlite3_reset(m_handle);
        sqlite3_clear_bindings(m_handle);
        m_kept->inUse = false;
        m_kept->textsSize = 0;
        return;
    }
    sqlite3_finalize(m_handle);
    if (m_kept)
        *m_kept = {};
}

// Short texts stay with the statement until it is given back: copies of SQLite's own would be a quarter of
// the work of saving a record.
template <typename Write>
void Statement::bindText(int parameter, qsizetype longest, Write write)
{
    constexpr qsizetype room = 4000;
    if (!m_kept || m_kept->textsSize + longest > room) {
        QVarLengthArray<char, 600> text(longest);
        const char *end = write(text.data());
        sqlite3_bind_text(m_handle, parameter, text.data(), int(end - text.data()), SQLITE_TRANSIENT);
        return;
    }
    if (!m_kept->texts)
        m_kept->texts = std::make_unique_for_overwrite<char[]>(room);
    char *text = m_kept->texts.get() + m_kept->textsSize;
    const int size = int(write(text) - text);
    m_kept->textsSize += size;
    sqlite3_bind_text(m_handle, parameter, text, size, SQLITE_STATIC);
}

void Statement::bind(int parameter, const QString &value)
{
    QStringEncoder encoder(QStringEncoder::Utf8);
    bindText(parameter, encoder.requiredSpace(value.size()),
             [&](char *text) { return encoder.appendToBuffer(text, value); });
}

void Statement::bind(int parameter, qint64 value)
{
    sqlite3_bind_int64(m_handle, parameter, value);
}

void Statement::bind(int parameter, double value)
{
    sqlite3_bind_double(m_handle, parameter, value);
}

void Statement::bind(int parameter, QDate value)
{
    bindText(parameter, mDateTime::SQLDateTimeSize,
             [&](char *text) { return mDateTime::PutSQLDate(text, value); });
}

void Statement::bind(int parameter, const QDateTime &value)
{
    bindText(parameter, mDateTime::SQLDateTimeSize,
             [&](char *text) { return mDateTime::PutSQLDateTime(text, value); });
}

void Statement::bind(int parameter, const QByteArray &value)
{
    sqlite3_bind_blob64(m_handle, parameter, value.isNull() ? "" : value.constData(),
                        sqlite3_uint64(value.size()), SQLITE_TRANSIENT);
}

void Statement::bind(int parameter, const QVariant &value)
{
    switch (value.typeId()) {
    case QMetaType::UnknownType:
    case QMetaType::Nullptr:
        sqlite3_bind_null(m_handle, parameter);
        break;
    case QMetaType::Bool:
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
        bind(parameter, value.toLongLong());
        break;
    case QMetaType::Double:
    case QMetaType::Float:
        bind(parameter, value.toDouble());
        break;
    case QMetaType::QDate:
        bind(parameter, value.toDate());
        break;
    case QMetaType::QDateTime:
        bind(parameter, value.toDateTime());
        break;
    case QMetaType::QByteArray:
        bind(parameter, value.toByteArray());
        break;
    default:
        bind(parameter, value.toString());
    }
}

void Statement::bindAll(const QVariantList &values)
{
    for (int i = 0; i < values.size(); ++i)
        bind(i + 1, values[i]);
}

bool Statement::next()
{
    if (!m_handle)
        return false;
    if (m_database.m_transactions > 0 && !sqlite3_stmt_readonly(m_handle) &&
        !(m_database.transactionLives() && m_database.openSavepoints(0)))
        return m_ok = false;
    const int code = sqlite3_step(m_handle);
    if (code == SQLITE_ROW)
        return true;
    m_ok = m_database.check(code);
    return false;
}

bool Statement::run()
{
    while (next()) {
    }
    if (m_handle)
        sqlite3_reset(m_handle);
    return m_ok;
}

int Statement::columnCount() const
{
    return m_handle ? sqlite3_column_count(m_handle) : 0;
}

QString Statement::columnName(int column) const
{
    return QString::fromUtf8(sqlite3_column_name(m_handle, column));
}

bool Statement::isNull(int column) const
{
    return sqlite3_column_type(m_handle, column) == SQLITE_NULL;
}

static QUtf8StringView utf8Of(sqlite3_stmt *handle, int column)
{
    const char *text = reinterpret_cast<const char *>(sqlite3_column_text(handle, column));
    return {text, text ? sqlite3_column_bytes(handle, column) : 0};
}

QString Statement::text(int column) const
{
    const QUtf8StringView text = utf8Of(m_handle, column);
    return text.isEmpty() ? QString() : QString::fromUtf8(text.data(), text.size());
}

qint64 Statement::integer(int column) const
{
    return sqlite3_column_int64(m_handle, column);
}

double Statement::number(int column) const
{
    return sqlite3_column_double(m_handle, column);
}

// The fixed places of "2024-04-15 10:30:00", read without a detour through texts.
static int digitsAt(QUtf8StringView text, qsizetype from, int count)
{
    int result = 0;
    for (qsizetype i = from; i < from + count; ++i) {
        if (i >= text.size() || text.data()[i] < '0' || text.data()[i] > '9')
            return -1;
        result = result * 10 + text.data()[i] - '0';
    }
    return result;
}

static QDate dayAt(QUtf8StringView text)
{
    return text.isEmpty() ? QDate() : QDate(digitsAt(text, 0, 4), digitsAt(text, 5, 2), digitsAt(text, 8, 2));
}

QDate Statement::day(int column) const
{
    return dayAt(utf8Of(m_handle, column));
}

QDateTime Statement::moment(int column) const
{
    const QUtf8StringView text = utf8Of(m_handle, column);
    const QDate day = dayAt(text);
    if (!day.isValid())
        return {};
    if (text.size() <= 10)
        return mDateTime::moment(day);
    const QTime time(digitsAt(text, 11, 2), digitsAt(text, 14, 2), qMax(0, digitsAt(text, 17, 2)));
    return time.isValid() ? mDateTime::moment(day, time) : QDateTime();
}

QByteArray Statement::bytes(int column) const
{
    const void *data = sqlite3_column_blob(m_handle, column);
    return QByteArray(static_cast<const char *>(data), data ? sqlite3_column_bytes(m_handle, column) : 0);
}

QVariant Statement::value(int column) const
{
    switch (sqlite3_column_type(m_handle, column)) {
    case SQLITE_INTEGER:
        return integer(column);
    case SQLITE_FLOAT:
        return number(column);
    case SQLITE_BLOB:
        return bytes(column);
    case SQLITE_NULL:
        return {};
    default:
        return text(column);
    }
}
