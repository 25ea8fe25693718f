// The constants or the variables of a calculator, sorted by name without regard to letter case.
#pragma once

#include "script/scriptvalue.h"

#include <QStringList>
#include <map>

class NamedValues {
public:
    NamedValues() = default;
    NamedValues(const NamedValues &) = default;
    NamedValues &operator=(const NamedValues &other)
    {
        m_values = other.m_values;
        ++m_changes;
        return *this;
    }

    // The place of a value holds until changes() gives another number.
    ScriptValue *find(const QString &name)
    {
        const auto found = m_values.find(name);
        return found == m_values.end() ? nullptr : &found->second;
    }
    const ScriptValue *find(const QString &name) const { return const_cast<NamedValues *>(this)->find(name); }
    int changes() const { return m_changes; }

    void define(const QString &name, const ScriptValue &value)
    {
        m_values.insert_or_assign(name, value);
        ++m_changes;
    }
    void clear()
    {
        m_values.clear();
        ++m_changes;
    }

    bool has(const QString &name) const { return m_values.contains(name); }
    auto begin() const { return m_values.begin(); }
    auto end() const { return m_values.end(); }
    QStringList list() const; // "PAGE_WIDTH (number)"

private:
    struct Order {
        bool operator()(const QString &a, const QString &b) const
        {
            return a.compare(b, Qt::CaseInsensitive) < 0;
        }
    };
    std::map<QString, ScriptValue, Order> m_values;
    int m_changes = 0;
};
