// Another record that a row names by its number or name. It is looked up when it is first asked for, among
// all of its firm: they are read once, so that long lists need no query for each row. A key that finds
// nothing is kept.
//
//     Reference<cFahrzeug, RowId> fahrzeug; // field<&cFahrt::fahrzeug>("Fahrzeug_id")
//     if (const auto vehicle = journey.fahrzeug.find(journey.CreateQuery()))
#pragma once

#include "core/errors.h"
#include "persistence/fieldtable.h"
#include "persistence/firmcache.h"
#include "persistence/named.h"

// The records of a firm by their key(). They are master data: see cMasterData.
template <typename T>
class Referenced {
public:
    Referenced(const iQueryContext &context, ErrorList &errors)
    {
        for (T &record : list<T>(context, errors)) {
            const auto [place, isOnly] = m_records.try_emplace(comparable(record.key()));
            place->second = isOnly ? std::make_shared<const T>(std::move(record)) : nullptr;
        }
    }

    template <typename Key>
    std::shared_ptr<const T> find(const Key &key) const // nothing when several have it
    {
        const auto found = m_records.find(comparable(key));
        return found == m_records.end() ? nullptr : found->second;
    }

    void replace(const T &record) // where it is the only one of its key
    {
        const auto found = m_records.find(comparable(record.key()));
        if (found != m_records.end() && found->second)
            found->second = std::make_shared<const T>(record);
    }

    // All of them by their keys, where there may be nothing.
    auto begin() const { return m_records.begin(); }
    auto end() const { return m_records.end(); }

private:
    static RowId comparable(RowId key) { return key; }
    static QByteArray comparable(const QString &key) { return nameKey(key); }

    std::unordered_map<decltype(comparable(std::declval<T>().key())), std::shared_ptr<const T>> m_records;
};

template <typename T, typename Key>
class Reference {
public:
    Reference(const Key &key = {}) : m_key(key) {}
    Reference(const std::shared_ptr<const T> &object) // or none
        : m_key(object ? object->key() : Key()),
          m_object(object),
          m_searched(true)
    {
    }

    const Key &key() const { return m_key; }
    bool isSet() const { return m_key != Key(); }
    bool operator==(const Reference &other) const { return m_key == other.m_key; }

    // A failed query is tried again the next time.
    std::shared_ptr<const T> find(const iQueryContext &context) const
    {
        if (isSet() && !m_searched) {
            ErrorList errors;
            const auto all = ofFirm<Referenced<T>>(context, errors);
            m_object = all ? all->find(m_key) : nullptr;
            m_searched = all != nullptr;
        }
        return m_object;
    }

    // As it is stored now, for what is saved with it: others may have changed or deleted it meanwhile.
    std::shared_ptr<const T> findAgain(const iQueryContext &context) const
    {
        m_searched = false;
        return find(context);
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
