// The values of a record as the texts of a file: one table for each kind of records, in the order in which
// its fields are offered, for writing and for reading.
//
//     template <>
//     const TextFields<cLand> &textFields()
//     {
//         static const TextFields<cLand> fields{
//             textField<&cLand::name>(u"Name"_s),
//             textField<&cLand::gueltigAb>(u"GueltigAb"_s),
//         };
//         return fields;
//     }
//
// The type of the member says how it is written. A row can be for one direction only. One without a reader is
// part of what several texts make together, as the vehicle of a journey: the function that saves the record
// reads it.
#pragma once

#include "core/datetime.h"
#include "core/numbers.h"

// How the numbers of a file that is read part their decimals.
enum class Decimals { AsTheUser, Point, Comma };

// Specialise it for a type of your own. What can't be read answers nothing: it is never 0 or "no date".
template <class T>
struct TextValue;

enum class TextDirection { Both, Written, Read };

template <class Record>
struct TextField {
    QString name;
    QString (*write)(const Record &record) = nullptr;
    bool (*read)(Record &record, const QString &text, Decimals decimals) = nullptr; // false: it is none
    TextDirection direction = TextDirection::Both;
};

template <class Record>
using TextFields = std::vector<TextField<Record>>;

template <class Record>
const TextFields<Record> &textFields();

template <auto Member>
auto textField(const QString &name, TextDirection direction = TextDirection::Both)
{
    return []<class Record, class T>(T Record::*, const QString &name, TextDirection direction) {
        return TextField<Record>{name,
                                 [](const Record &record) { return TextValue<T>::write(record.*Member); },
                                 [](Record &record, const QString &text, Decimals decimals) {
                                     const std::optional<T> value = TextValue<T>::read(text, decimals);
                                     if (value)
                                         record.*Member = *value;
                                     return value.has_value();
                                 },
                                 direction};
    }(Member, name, direction);
}

template <>
struct TextValue<QString> {
    static QString write(const QString &value) { return value; }
    static std::optional<QString> read(const QString &text, Decimals) { return text; }
};

template <>
struct TextValue<QDate> {
    static QString write(QDate value) { return mDateTime::GetSQLDate(value); }
    static std::optional<QDate> read(const QString &text, Decimals)
    {
        const QDate day = mDateTime::ConvertStringToDate(text);
        return day.isValid() || text.trimmed().isEmpty() ? std::optional(day) : std::nullopt;
    }
};
