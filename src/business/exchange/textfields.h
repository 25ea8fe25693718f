// The values of a record as the texts of a file: one table for each kind of records, in the order in which
// its fields are offered, for writing and for reading.
//
//     const TextFields<cLand> fields{
//         textField<&cLand::name>(u"Name"_s),
//         textField<OwnDay, &cLand::gueltigAb>(u"GueltigAb"_s),
//     };
//
// The type of the member says how it is written, unless the row names another way. A row can be for one
// direction only. One without a reader is part of what several texts make together, as the vehicle of a
// journey: the function that saves the record reads it.
#pragma once

#include "core/datetime.h"
#include "core/numbers.h"
#include "persistence/reference.h"
#include "persistence/textcolumn.h"

// How the numbers of a file that is read part their decimals.
enum class Decimals { AsTheUser, Point, Comma };

// What one of its numbers says of it: nothing by "12", nor by "1.234".
std::optional<Decimals> decimalsIn(const QString &text);

enum class TextKind { Text, Whole, Decimal, Day, Moment, Time, YesNo };

enum class TextDirection { Both, Written, Read };

template <class Record>
struct TextField {
    QString name;
    TextKind kind = TextKind::Text;
    QString (*write)(const Record &record) = nullptr;
    // Answers why the text can't be read; then the record keeps what it had.
    QString (*read)(Record &record, const QString &text, Decimals decimals) = nullptr;
    TextDirection direction = TextDirection::Both;

    bool isFor(TextDirection wanted) const { return direction == TextDirection::Both || direction == wanted; }
};

template <class Record>
using TextFields = std::vector<TextField<Record>>;

QString unreadable(const QString &text, TextKind kind);

// Specialise it for a type of your own. An empty text is 0, none or "no". What can't be read answers nothing:
// it is never 0 or "no date".
template <class T>
struct TextValue;

// The row of a member, for the table of whatever record has it.
template <class Value, auto... Way>
struct MemberText {
    QString name;
    TextDirection direction = TextDirection::Both;

    template <class Record>
    operator TextField<Record>() const
    {
        TextField<Record> field{
            name, Value::kind,
            [](const Record &record) { return Value::write(detail::memberOf<Way...>(record)); }, nullptr,
            direction};
        if constexpr (requires { Value::read(QString(), Decimals()); })
            field.read = [](Record &record, const QString &text, Decimals decimals) {
                const auto value = Value::read(text, decimals);
                if (!value)
                    return unreadable(text, Value::kind);
                detail::memberOf<Way...>(record) = *value;
                return QString();
            };
        return field;
    }
};

// A member of a member is named by its way, as in field<…>("…") of records.
template <class Value, auto... Way>
MemberText<Value, Way...> textField(const QString &name, TextDirection direction = TextDirection::Both)
{
    return {name, direction};
}

template <auto First, auto... Rest>
auto textField(const QString &name, TextDirection direction = TextDirection::Both)
{
    using Record = decltype(detail::classOf(First));
    using Member = std::remove_cvref_t<decltype(detail::memberOf<First, Rest...>(std::declval<Record &>()))>;
    return MemberText<TextValue<Member>, First, Rest...>{name, direction};
}

template <>
struct TextValue<QString> {
    static constexpr TextKind kind = TextKind::Text;
    static QString write(const QString &value) { return value; }
    static std::optional<QString> read(const QString &text, Decimals) { return text; }
};

template <>
struct TextValue<QDate> {
    static constexpr TextKind kind = TextKind::Day;
    static QString write(QDate value) { return mDateTime::GetSQLDate(value); }
    static std::optional<QDate> read(const QString &text, Decimals);
};

// As people write it.
struct OwnDay : TextValue<QDate> {
    static QString write(QDate value) { return mDateTime::MidDate(value); }
};

struct Fraction {
    static constexpr TextKind kind = TextKind::Decimal;
    static QString write(double value) { return mDouble::ConvertDoubleToString(value); }
    static std::optional<double> read(const QString &text, Decimals decimals);
};

// As an odometer reading: 12.345 is never 12.3, whatever country the user is in.
struct WholeNumber : Fraction {
    static std::optional<double> read(const QString &text, Decimals decimals);
};

struct ExchangeRate : Fraction {
    static QString write(double value) { return formatNumber(value, u"0.000000"); }
};

// Of a currency, which the record holds in hundredths.
struct Amount : Fraction {
    static QString write(double hundredths) { return formatNumber(hundredths / 100, u"#.00"); }
    static std::optional<double> read(const QString &text, Decimals decimals);

    // Which stands beside it, as in "12,50 €"; empty for none. Letters make another one of a sign, as in
    // "HK$": what isn't known is answered as it stands there, and nothing can be saved with it.
    static QString currency(const QString &text);
};

template <>
struct TextValue<int> {
    static constexpr TextKind kind = TextKind::Whole;
    static QString write(int value) { return QString::number(value); }
    static std::optional<int> read(const QString &text, Decimals decimals);
};

template <>
struct TextValue<RowId> : TextValue<int> {
    static QString write(RowId value) { return QString::number(value); }
};

template <>
struct TextValue<double> : TextValue<int> {
    static QString write(double value) { return mInteger::ConvertIntegerToString(value); }
};

template <>
struct TextValue<bool> {
    static constexpr TextKind kind = TextKind::YesNo;
    static QString write(bool value) { return mBoolean::ConvertBoolToString(value); }
    static std::optional<bool> read(const QString &text, Decimals);
};

struct Flag : TextValue<bool> {
    static QString write(bool value) { return mBoolean::ConvertBoolToDBString(value); }
};

// What stands as text in its column, too.
template <class T>
requires std::derived_from<Column<T>, TextColumn<T>>
struct TextValue<T> {
    static constexpr TextKind kind = TextKind::Text;
    static QString write(const T &value) { return Column<T>::toText(value); }
    static std::optional<T> read(const QString &text, Decimals)
    {
        const T value = Column<T>::fromText(text);
        return value == T() && !text.trimmed().isEmpty() ? std::nullopt : std::optional(value);
    }
};
