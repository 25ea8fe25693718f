// Another record that a row names by its number or name. It is looked up when it is first asked for, so that
// a list of many rows needs no query for each of them; a key that finds nothing is kept.
//
//     Reference<cFahrzeug, RowId> fahrzeug; // field<&cFahrt::fahrzeug>("Fahrzeug_id")
//     if (const auto vehicle = journey.fahrzeug.find(journey.CreateQuery()))
#pragma once

#include "persistence/fieldtable.h"

template <typename T, typename Key>
class Reference {
public:
    Reference(const Key &key = {}) : m_key(key) {}
    Reference(const std::shared_ptr<const T> &object) // which has its key(); or none
        : m_key(object ? object->key() : Key()),
          m_object(object),
          m_searched(true)
    {
    }

    const Key &key() const { return m_key; }
    bool isSet() const { return m_key != Key(); }
    bool operator==(const Reference &other) const { return m_key == other.m_key; }

    // T::GetObject(context, errors, key) finds it. A failed query is tried again the next time.
    std::shared_ptr<const T> find(const iQueryContext &context) const
    {
        if (isSet() && !m_searched) {
            ErrorList errors;
            m_object = T::GetObject(context, errors, m_key);
            m_searched = errors.isEmpty();
        }
        return m_object;
    }

private:
    Key m_key;
    mutable std::shared_ptr<const T> m_object;
    mutable bool m_searched = false;
};

template <typename T, typename Key>
struct Column<Reference<T, Key>> {
    using Value = Reference<T, Key>;
    static Value read(const Statement &row, int column) { return Column<Key>::read(row, column); }
    static void bind(Statement &statement, int parameter, const Value &value)
    {
        Column<Key>::bind(statement, parameter, value.key());
    }
    static QVariant toVariant(const Value &value) { return Column<Key>::toVariant(value.key()); }
    static Value fromVariant(const QVariant &value) { return Column<Key>::fromVariant(value); }
};
