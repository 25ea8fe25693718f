// A record with what a list shows beside it, which the database computes in the same query:
//
//     struct FahrtZeile : ListRow<cFahrt> {
//         using ListRow::ListRow;
//         bool anhang = false;
//         QString matchcode; // the driver's
//
//         const FieldTable &fields() const override
//         {
//             static const FieldTable table = with(
//                 {computed<&FahrtZeile::anhang>("Anhang", "EXISTS (SELECT 1 FROM ATTACHMENTITEM WHERE "
//                                                          "Source = 11 AND Source_id = FAHRT._rowid)"),
//                  computed<&FahrtZeile::matchcode>("Matchcode", "SELECT …")});
//             return table;
//         }
//     };
//     list<FahrtZeile>(context, errors, {.order = u"-Matchcode"_s})
//
// It is only looked at: whoever changes or deletes the record loads it as a cFahrt.
#pragma once

#include "persistence/record.h"

template <class T>
struct ListRow : T {
    using Record = T;
    using T::T;

    bool Save(ErrorList &errors, bool withChecks = true) = delete;
    bool Delete(ErrorList &errors, bool withChecks = true) = delete;

protected:
    FieldTable with(const std::vector<Field> &computed) const { return FieldTable(T::fields(), computed); }
};

// The select is the program's own, and names the columns of the record's table by that.
template <auto Member>
Field computed(const char *name, const char *select)
{
    Field field = ::field<Member>(name, Computed);
    field.select = select;
    return field;
}

template <class T>
struct RecordOf {
    using Type = T;
};
template <class T>
requires requires
{
    typename T::Record;
}
struct RecordOf<T> {
    using Type = typename T::Record;
};
