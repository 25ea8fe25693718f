#include "script/operators.h"

#include "core/text.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace {

using Value = const ScriptValue &;

bool areBoth(mZBCalc::Type type, Value left, Value right)
{
    return left.is(type) && right.is(type);
}

template <typename Compute>
void compute(ScriptValue &result, Value left, Value right, Compute compute)
{
    if (!areBoth(mZBCalc::number, left, right))
        throw ScriptError{u"Wrong data type, number expected!"_s};
    result = compute(left.number(), right.number());
}

void add(ScriptValue &result, Value left, Value right)
{
    if (areBoth(mZBCalc::number, left, right)) {
        result = left.number() + right.number();
    } else if (areBoth(mZBCalc::text, left, right)) {
        checkTextLength(double(left.text().size()) + right.text().size());
        result = QString(left.text() + right.text());
    } else {
        throw ScriptError{u"Wrong data type, 2 x number or 2 x text expected!"_s};
    }
}

QString repeated(const QString &text, double number)
{
    const double times = std::abs(std::round(number));
    if (text.isEmpty() || !(times > 0)) // also for a number that is none
        return u""_s;
    checkTextLength(times * text.size());
    return text.repeated(qsizetype(times));
}

void multiply(ScriptValue &result, Value left, Value right)
{
    if (areBoth(mZBCalc::number, left, right))
        result = left.number() * right.number();
    else if (left.is(mZBCalc::text) && right.is(mZBCalc::number))
        result = repeated(left.text(), right.number());
    else if (left.is(mZBCalc::number) && right.is(mZBCalc::text))
        result = repeated(right.text(), left.number());
    else
        throw ScriptError{u"Wrong data type, number or text expected!"_s};
}

double divided(double left, double right)
{
    if (right == 0)
        throw ScriptError{u"Division by zero!"_s};
    return left / right;
}

bool truth(Value value)
{
    if (!value.is(mZBCalc::boolean))
        throw ScriptError{u"Wrong data type, boolean expected!"_s};
    return value.boolean();
}

[[noreturn]] void notComparable()
{
    throw ScriptError{u"Wrong data types for comparison!"_s};
}

bool equal(Value left, Value right)
{
    if (left.type() != right.type() || left.is(mZBCalc::nothing) || left.is(mZBCalc::color))
        notComparable();
    return left.is(mZBCalc::text) ? sameText(left.text(), right.text()) : left.order() == right.order();
}

template <typename Test> // std::less or std::greater
bool ordered(Value left, Value right, Test test)
{
    if (areBoth(mZBCalc::number, left, right) || areBoth(mZBCalc::date, left, right))
        return test(left.order(), right.order());
    if (areBoth(mZBCalc::text, left, right))
        return test(compareTexts(left.text(), right.text()), 0);
    notComparable();
}

// "<=" is "not >", which decides for what is no number. "AND" and "OR" check both sides.
constexpr Operator operators[] = {
    {14, u"^", 5,
     [](ScriptValue &r, Value a, Value b) {
         compute(r, a, b, [](double x, double y) { return std::pow(x, y); });
     }},
    {12, u"*", 4, multiply},
    {13, u"/", 4, [](ScriptValue &r, Value a, Value b) { compute(r, a, b, divided); }},
    {10, u"+", 3, add},
    {11, u"-", 3, [](ScriptValue &r, Value a, Value b) { compute(r, a, b, std::minus<>()); }},
    {25, u"=", 2, [](ScriptValue &r, Value a, Value b) { r = equal(a, b); }},
    {20, u"<>", 2, [](ScriptValue &r, Value a, Value b) { r = !equal(a, b); }},
    {21, u"<", 2, [](ScriptValue &r, Value a, Value b) { r = ordered(a, b, std::less<>()); }},
    {22, u"<=", 2, [](ScriptValue &r, Value a, Value b) { r = !ordered(a, b, std::greater<>()); }},
    {23, u">", 2, [](ScriptValue &r, Value a, Value b) { r = ordered(a, b, std::greater<>()); }},
    {24, u">=", 2, [](ScriptValue &r, Value a, Value b) { r = !ordered(a, b, std::less<>()); }},
    {30, u"AND", 1, [](ScriptValue &r, Value a, Value b) { r = bool(truth(a) & truth(b)); }},
    {31, u"OR", 1, [](ScriptValue &r, Value a, Value b) { r = bool(truth(a) | truth(b)); }},
    {32, u"XOR", 1, [](ScriptValue &r, Value a, Value b) { r = truth(a) != truth(b); }},
    {notToken, u"NOT", 6, [](ScriptValue &r, Value a, Value) { r = !truth(a); }},
};

} // namespace

std::span<const Operator> allOperators()
{
    return operators;
}

const Operator &operatorOf(int token)
{
    return *std::ranges::find(operators, token, &Operator::token);
}

void checkTextLength(double length)
{
    if (length > longestText)
        throw ScriptError{u"Text is too long!"_s};
}

int compareTexts(const QString &left, const QString &right)
{
    if (sameText(left, right))
        return 0;
    const int order = compareText(left, right);
    return order != 0 ? order : left.compare(right, Qt::CaseInsensitive);
}
