// Which member holds which column. One table per record class drives blanking, reading, inserting, updating,
// comparing, JSON and access by name.
#pragma once

#include "core/transfer.h"
#include "database/context.h"
#include "database/statement.h"
#include "persistence/entity.h"

#include <QVariant>
#include <type_traits>
#include <vector>

class cDatabaseTable;

// How a value of type T stands in a column. Specialise it for a type of your own. An enumeration that names
// its Last value reads numbers that it doesn't know as 0.
template <typename T>
struct Column {
    static_assert(std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, QString> ||
                  std::is_same_v<T, QDate> || std::is_same_v<T, QDateTime> || std::is_same_v<T, QByteArray>);

    static T read(const Statement &row, int column)
    {
        if constexpr (std::is_same_v<T, QString>)
            return row.text(column);
        else if constexpr (std::is_same_v<T, bool>)
            return row.flag(column);
        else if constexpr (std::is_same_v<T, double>)
            return row.number(column);
        else if constexpr (std::is_same_v<T, QDate>)
            return row.day(column);
        else if constexpr (std::is_same_v<T, QDateTime>)
            return row.moment(column);
        else if constexpr (std::is_same_v<T, QByteArray>)
            return row.bytes(column);
        else
            return known(row.integer(column));
    }
    static void bind(Statement &statement, int parameter, const T &value)
    {
        if constexpr (std::is_enum_v<T>)
            statement.bind(parameter, qint64(value));
        else
            statement.bind(parameter, value);
    }
    static QVariant toVariant(const T &value)
    {
        if constexpr (std::is_enum_v<T>)
            return int(value);
        else
            return QVariant::fromValue(value);
    }
    static T fromVariant(const QVariant &value)
    {
        if constexpr (std::is_enum_v<T>)
            return known(value.toInt());
        else
            return value.value<T>();
    }

private:
    static T known(qint64 number)
    {
        if constexpr (requires { T::Last; })
            return number < 0 || number > T::Last ? T(0) : T(number);
        else
            return T(number);
    }
};

enum FieldKind {
    Light,
    Heavy,    // left out of lists; a record that was not loaded with it leaves it untouched when it is saved
    Computed, // by the database, and never written; see persistence/listrow.h
};

struct Field {
    const char *column;
    FieldKind kind;
    void (*read)(cDatabaseTable &record, const Statement &row, int column);
    void (*bind)(const cDatabaseTable &record, Statement &statement, int parameter);
    void (*blank)(cDatabaseTable &record);
    QVariant (*get)(const iQJTransferJSON &record);
    void (*set)(iQJTransferJSON &record, const QVariant &value);
    bool isText = false;
    const char *select = nullptr; // of a computed one: what finds its value

    bool isRead(bool heavy) const { return heavy || kind != Heavy; }
    bool isWritten(bool heavy) const { return kind != Computed && isRead(heavy); }
};

namespace detail {

template <typename Class, typename T>
Class classOf(T Class::*);

template <auto First, auto... Rest, typename Record>
auto &memberOf(Record &record)
{
    if constexpr (sizeof...(Rest) == 0)
        return record.*First;
    else
        return memberOf<Rest...>(record.*First);
}

// What a record starts with: the initial values of its members.
template <typename Record>
const Record &blankRecord()
{
    static const Record blank{iQueryContext()};
    return blank;
}

} // namespace detail

// field<&cKonto::nummer>("Nummer"); a member of a member is named by its way:
// field<&cFahrt::start, &cAdresse::plz>("FahrstrStartPlz")
template <auto First, auto... Rest>
Field field(const char *column, FieldKind kind = Light)
{
    using Record = decltype(detail::classOf(First));
    using Value = std::remove_cvref_t<decltype(detail::memberOf<First, Rest...>(std::declval<Record &>()))>;
    return {
        column,
        kind,
        [](cDatabaseTable &record, const Statement &row, int index) {
            detail::memberOf<First, Rest...>(static_cast<Record &>(record)) = Column<Value>::read(row, index);
        },
        [](const cDatabaseTable &record, Statement &statement, int parameter) {
            Column<Value>::bind(statement, parameter,
                                detail::memberOf<First, Rest...>(static_cast<const Record &>(record)));
        },
        [](cDatabaseTable &record) {
            Value &value = detail::memberOf<First, Rest...>(static_cast<Record &>(record));
            if constexpr (std::is_constructible_v<Record, iQueryContext>)
                value = detail::memberOf<First, Rest...>(detail::blankRecord<Record>());
            else
                value = Value();
        },
        [](const iQJTransferJSON &record) {
            return Column<Value>::toVariant(
                detail::memberOf<First, Rest...>(static_cast<const Record &>(record)));
        },
        [](iQJTransferJSON &record, const QVariant &value) {
            detail::memberOf<First, Rest...>(static_cast<Record &>(record)) =
                Column<Value>::fromVariant(value);
        },
        std::is_same_v<Value, QString>,
    };
}

// Stored for searching and sorting, but never read: a member function derives it from the others.
template <auto Function>
Field derived(const char *column)
{
    using Record = decltype(detail::classOf(Function));
    using Value = decltype((std::declval<const Record &>().*Function)());
    return {
        column,
        Light,
        [](cDatabaseTable &, const Statement &, int) {},
        [](const cDatabaseTable &record, Statement &statement, int parameter) {
            Column<Value>::bind(statement, parameter, (static_cast<const Record &>(record).*Function)());
        },
        [](cDatabaseTable &) {},
        [](const iQJTransferJSON &record) {
            return Column<Value>::toVariant((static_cast<const Record &>(record).*Function)());
        },
        [](iQJTransferJSON &, const QVariant &) {},
        std::is_same_v<Value, QString>,
    };
}

enum Owner {
    OfFirm,      // the rows belong to a firm and have the column Firma_id
    OfFirmOrAll, // the same, and a row of the firm 0 belongs to all firms
    OfNobody,    // the rows have no firm
};

class FieldTable {
public:
    // The key is the column by which people name a row; it may be empty.
    FieldTable(const char *table, const char *key, std::vector<Field> fields, Owner owner = OfFirm);
    FieldTable(const FieldTable &table, const std::vector<Field> &more);

    const QString table;
    const QString key;
    const std::vector<Field> fields;
    const Owner owner;
    const cDBEntity::DB_ENTITY kind;
    const Properties properties; // the fields, for JSON

    bool hasFirm() const { return owner != OfNobody; }
    QString ofFirm() const; // the condition for the rows that a firm sees, with the firm as its value

    // Under which name the database keeps the last identifier that must not be given again.
    QString lastDeleted() const { return u"Geloescht_"_s + table; }

    const Field *find(QStringView column) const;
    bool has(QStringView column) const;           // also _rowid, _timestamp, _version and Firma_id
    QString sorting(const QString &column) const; // what a query sorts by; empty without such a column

    // SELECT … FROM table; the columns stand in the order in which a record reads them.
    const QString &select(bool heavy) const { return heavy ? m_selectAll : m_selectLight; }
    const QString &version() const { return m_version; }
    const QString &insert() const { return m_insert; }
    const QString &update(bool heavy) const { return heavy ? m_updateAll : m_updateLight; }

private:
    QString m_selectAll, m_selectLight, m_version, m_insert, m_updateAll, m_updateLight;
};
