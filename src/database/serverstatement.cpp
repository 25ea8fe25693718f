#include "database/serverstatement.h"

#include "database/server.h"

#include <charconv>

using namespace serverProtocol;

static QString firstWordOf(const QString &sql)
{
    const auto end = std::ranges::find_if_not(sql, [](QChar letter) { return letter.isLetter(); });
    return sql.left(end - sql.begin()).toUpper();
}

static const QStringList writing{u"INSERT"_s, u"UPDATE"_s, u"DELETE"_s,  u"REPLACE"_s, u"CREATE"_s,
                                 u"DROP"_s,   u"ALTER"_s,  u"ANALYZE"_s, u"REINDEX"_s};
static const QStringList asking{u"SELECT"_s, u"WITH"_s, u"PRAGMA"_s, u"SHOW"_s, u"EXPLAIN"_s, u"VALUES"_s};

ServerStatement::ServerStatement(CubeSQLServer &server, const QString &sql)
    : m_server(server),
      m_sql(sql),
      m_firstWord(firstWordOf(sql)),
      m_writes(writing.contains(m_firstWord) && !sql.startsWith(u"DROP DATABASE")),
      m_asks(asking.contains(m_firstWord))
{
}

void ServerStatement::bind(int parameter, ValueType type, const QByteArray &value)
{
    if (m_values.size() < size_t(parameter))
        m_values.resize(size_t(parameter));
    m_values[size_t(parameter) - 1] = {type, value};
}

void ServerStatement::bind(int parameter, qint64 value)
{
    bind(parameter, LongInteger, QByteArray::number(value));
}

void ServerStatement::bind(int parameter, double value)
{
    bind(parameter, Float, exactText(value));
}

bool ServerStatement::next(bool &ok)
{
    if (!m_wasSent) {
        m_rows = {};
        m_wasSent = ok = m_server.perform(*this);
    }
    return ok && m_rows.next();
}

// As SQLite reads a text: the number that it begins with, else 0.
template <typename Number>
static std::from_chars_result readNumber(QByteArrayView text, Number &number)
{
    const char *begin = text.begin();
    while (begin != text.end() && (*begin == ' ' || *begin == '+'))
        ++begin;
    const char first =
        begin != text.end() ? *(*begin == '-' && begin + 1 != text.end() ? begin + 1 : begin) : 0;
    if (first != '.' && (first < '0' || first > '9')) // "Information" is not infinite
        return {begin, std::errc::invalid_argument};
    return std::from_chars(begin, text.end(), number);
}

double ServerStatement::number(int column) const
{
    double number = 0;
    readNumber(m_rows.cell(column), number);
    return number;
}

static bool isWhole(QByteArrayView text, qint64 &number)
{
    const auto [end, error] = readNumber(text, number);
    return error == std::errc() && end == text.end();
}

qint64 ServerStatement::integer(int column) const
{
    qint64 whole = 0;
    if (isWhole(m_rows.cell(column), whole))
        return whole;
    constexpr double least = double(std::numeric_limits<qint64>::min());
    const double other = number(column);
    return other >= -least ? std::numeric_limits<qint64>::max() : qint64(std::max(other, least));
}

// A column has one type for all of its cells, which may have others.
QVariant ServerStatement::value(int column) const
{
    if (m_rows.isNull(column))
        return {};
    const QByteArrayView cell = m_rows.cell(column);
    const quint32 type = m_rows.type(column);
    if (type == Blob)
        return cell.toByteArray();
    if (type == Integer || type == Float || type == Boolean || type == Currency) {
        qint64 whole = 0;
        if (type != Float && isWhole(cell, whole))
            return whole;
        double other = 0;
        if (const auto [end, error] = readNumber(cell, other); error == std::errc() && end == cell.end())
            return other;
    }
    return QString::fromUtf8(cell);
}
