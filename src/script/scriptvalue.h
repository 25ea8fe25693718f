// A value of the script language: nothing, a number, a date, a text, a truth value or a colour.
#pragma once

#include "core/types.h"

#include <QColor>
#include <QDateTime>
#include <QVariant>

class ScriptValue;

namespace mZBCalc {

// The types of values and, with the last two, of parameters.
enum Type {
    nothing = 0,
    number = 5,
    date = 7,
    text = 8,
    boolean = 11,
    color = 16,
    variant = 20,  // any of them
    optional = -1, // a mark: the parameters after it may be missing
};

QString typeWord(int type);                           // as messages name it
int typeOfWord(QStringView word);                     // "variant" for any other
QString mismatch(int type, const ScriptValue &value); // "number expected, but get text!"

} // namespace mZBCalc

class ScriptValue {
public:
    ScriptValue() = default;
    template <typename Number>
    requires std::is_arithmetic_v<Number> ScriptValue(Number value)
        : m_type(std::is_same_v<Number, bool> ? mZBCalc::boolean : mZBCalc::number),
          m_number(double(value))
    {
    }
    ScriptValue(const QString &value) : m_type(mZBCalc::text), m_text(value) {}
    ScriptValue(const QColor &value) : m_type(mZBCalc::color), m_number(value.rgba()) {}
    ScriptValue(const QDateTime &value) // an invalid one is nothing
    {
        if (value.isValid()) {
            m_type = mZBCalc::date;
            m_number = double(value.toMSecsSinceEpoch());
        }
    }

    // Loops compute with numbers, so these two leave the text alone where there is none.
    template <typename Number>
    requires std::is_arithmetic_v<Number> ScriptValue &operator=(Number value)
    {
        m_type = std::is_same_v<Number, bool> ? mZBCalc::boolean : mZBCalc::number;
        m_number = double(value);
        if (!m_text.isNull())
            m_text = {};
        return *this;
    }
    ScriptValue &operator=(const ScriptValue &other)
    {
        m_type = other.m_type;
        m_number = other.m_number;
        if (!m_text.isNull() || !other.m_text.isNull())
            m_text = other.m_text;
        return *this;
    }
    ScriptValue &operator=(ScriptValue &&) = default;
    ScriptValue(const ScriptValue &) = default;
    ScriptValue(ScriptValue &&) = default;

    static ScriptValue fromVariant(const QVariant &value);
    static ScriptValue unknown(); // fits wherever a value is expected; see cZBCalc::anyName

    mZBCalc::Type type() const { return m_type; }
    bool is(mZBCalc::Type type) const { return m_type == type; }
    bool fits(int type) const { return m_type == type || type == mZBCalc::variant || isUnknown(); }
    bool isUnknown() const { return m_type == mZBCalc::variant; }

    // These hold for a value of that type.
    double number() const { return m_number; }
    int whole() const; // the number without its decimals, kept within 32 bits
    bool boolean() const { return m_number != 0; }
    const QString &text() const { return m_text; }
    QDateTime date() const { return QDateTime::fromMSecsSinceEpoch(qint64(m_number), Qt::UTC); }
    QColor color() const { return QColor::fromRgba(QRgb(m_number)); }

    QString toText() const; // "1.5", "2010-03-05 14:07:09", "True", "#ff0000"

    // The earlier of two dates is the smaller number.
    double order() const { return m_number; }
    bool operator==(const ScriptValue &) const = default;

private:
    mZBCalc::Type m_type = mZBCalc::nothing;
    double m_number = 0; // also a date in milliseconds, a truth value and a colour
    QString m_text;
};

// Ends a calculation or a run. The place is the part of the expression that an editor marks; for an error
// of a command the run sets it.
struct ScriptError {
    QString message;
    int start = 0;
    int length = 0;
};
