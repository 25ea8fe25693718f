// A record as a list shows it, with what the database finds beside it in the same query: whether files are
// attached, and what the list asks for.
//
//     struct FahrtZeile : ListRow<cFahrt> {
//         using ListRow::ListRow;
//         QString matchcode; // the driver's
//
//         const FieldTable &fields() const override
//         {
//             static const FieldTable table = with({computed<&FahrtZeile::matchcode>("Matchcode", "SELECT
//             …")}); return table;
//         }
//     };
//     list<FahrtZeile>(context, errors, {.order = u"-Matchcode"_s})
//
// It is only looked at: whoever changes or deletes the record loads it as a cFahrt.
#pragma once

#include "persistence/record.h"

#include <type_traits>

// The select is the program's own, and names the columns of the record's table by that: "FAHRT.PersNr_id".
template <auto Member>
Field computed(const char *name, const char *select)
{
    Field field = ::field<Member>(name, Computed);
    field.select = select;
    return field;
}

template <class T>
struct ListRow : T {
    using Record = T;
    using T::T;
    bool anhang = false;

    const FieldTable &fields() const override
    {
        static const FieldTable table = with({});
        return table;
    }

    bool Save(ErrorList &errors, bool withChecks = true) = delete;
    bool Delete(ErrorList &errors, bool withChecks = true) = delete;

protected:
    FieldTable with(std::vector<Field> more) const
    {
        const FieldTable &record = T::fields();
        static const QByteArray attached =
            u"EXISTS (SELECT 1 FROM ATTACHMENTITEM WHERE Source = %1 AND Source_id = %2._rowid)"_s
                .arg(record.kind)
                .arg(record.table)
                .toLatin1();
        more.push_back(computed<&ListRow::anhang>("Anhang", attached));
        return FieldTable(record, more);
    }
};

template <class T>
auto recordOf()
{
    if constexpr (requires { typename T::Record; })
        return std::type_identity<typename T::Record>();
    else
        return std::type_identity<T>();
}
// What such a row is a row of; a record is its own.
template <class T>
using RecordOf = typename decltype(recordOf<T>())::type;
