// What a calculation gives, as one text: the value, or the message and the marked part of the expression.
#pragma once

#include "script/zbcalc.h"

inline QString outcome(cZBCalc &calc, const QString &expression)
{
    const ScriptValue value = calc.Calculate(expression);
    if (!calc.error)
        return value.is(mZBCalc::nothing) ? u"nothing"_s : value.toText();
    return u"%1 [%2]"_s.arg(calc.errorMsg, expression.mid(calc.errorSelStart, calc.errorSelLenght));
}

struct TestData : iZBCData {
    Dictionary values;
    bool HasKey(const QString &name) const override { return values.has(name); }
    bool HasTable(const QString &name) const override { return name == u"Positions"; }
    const ScriptValue *find(const QString &name) const override
    {
        m_found = ScriptValue::fromVariant(values.value(name));
        return values.has(name) ? &m_found : nullptr;
    }

private:
    mutable ScriptValue m_found;
};
