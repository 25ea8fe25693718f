// Members that stand together in one text column, packed one after the other:
//     packedField<cImport, &cImport::bereich, &cImport::onlySystem>("Import")
#pragma once

#include "core/numbers.h"
#include "core/text.h"
#include "persistence/fieldtable.h"

namespace detail {

template <typename T>
QString packItem(const T &value)
{
    if constexpr (std::is_same_v<T, QString>)
        return value;
    else if constexpr (std::is_same_v<T, bool>)
        return mBoolean::ConvertBoolToString(value);
    else
        return QString::number(int(value));
}

template <typename T>
void unpackItem(T &value, const QString &item)
{
    if constexpr (std::is_same_v<T, QString>)
        value = item;
    else if constexpr (std::is_same_v<T, bool>)
        value = mString::ConvertStringToBool(item);
    else
        value = T(mString::iCDbl(item));
}

template <typename Record, auto... Members>
QString packMembers(const cDatabaseTable &record)
{
    return mString::ArrayToCLOB({packItem(static_cast<const Record &>(record).*Members)...});
}

// An item that is missing is an empty one.
template <typename Record, auto... Members>
void unpackMembers(cDatabaseTable &record, const QString &text)
{
    const QStringList items = mString::CLOBToArray(text);
    qsizetype place = 0;
    (unpackItem(static_cast<Record &>(record).*Members, items.value(place++)), ...);
}

} // namespace detail

template <typename Record, auto... Members>
Field packedField(const char *column)
{
    return {
        column,
        Light,
        [](cDatabaseTable &record, const Statement &row, int index) {
            detail::unpackMembers<Record, Members...>(record, row.text(index));
        },
        [](const cDatabaseTable &record, Statement &statement, int parameter) {
            statement.bind(parameter, detail::packMembers<Record, Members...>(record));
        },
        [](cDatabaseTable &record) {
            ((static_cast<Record &>(record).*Members = detail::blankRecord<Record>().*Members), ...);
        },
        [](const iQJTransferJSON &record) -> QVariant {
            return detail::packMembers<Record, Members...>(static_cast<const Record &>(record));
        },
        [](iQJTransferJSON &record, const QVariant &value) {
            detail::unpackMembers<Record, Members...>(static_cast<Record &>(record), value.toString());
        },
    };
}
