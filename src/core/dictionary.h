// Named values in the order in which they came; names are equal without regard to letter case.
#pragma once

#include "core/text.h"

#include <QHash>
#include <QVariant>

class Dictionary {
public:
    struct Entry {
        QString key;
        QVariant value;
        bool operator==(const Entry &) const = default;
    };

    Dictionary() = default;
    Dictionary(std::initializer_list<Entry> entries)
    {
        m_entries.reserve(qsizetype(entries.size()));
        for (const Entry &entry : entries)
            set(entry.key, entry.value);
    }

    bool has(const QString &key) const { return placeOf(key) >= 0; }
    QVariant value(const QString &key, const QVariant &missing = {}) const
    {
        const qsizetype place = placeOf(key);
        return place < 0 ? missing : m_entries[place].value;
    }
    QString text(const QString &key) const { return value(key).toString(); }

    void set(const QString &key, const QVariant &value)
    {
        const qsizetype place = placeOf(key);
        if (place >= 0) {
            m_entries[place].value = value;
            return;
        }
        m_entries.append({key, value});
        if (!m_places.isEmpty())
            m_places.insert(key.toCaseFolded(), m_entries.size() - 1);
        else if (m_entries.size() > Few)
            tabulate();
    }

    void remove(const QString &key)
    {
        const qsizetype gone = placeOf(key);
        if (gone < 0)
            return;
        m_entries.removeAt(gone);
        m_places.remove(key.toCaseFolded());
        for (qsizetype &place : m_places)
            place -= place > gone;
    }

    void clear() { *this = {}; }
    qsizetype size() const { return m_entries.size(); }
    bool isEmpty() const { return m_entries.isEmpty(); }
    auto begin() const { return m_entries.cbegin(); }
    auto end() const { return m_entries.cend(); }
    bool operator==(const Dictionary &other) const { return m_entries == other.m_entries; }

private:
    enum { Few = 32 }; // are found faster, and kept in less memory, without the table of places

    qsizetype placeOf(const QString &key) const
    {
        if (!m_places.isEmpty())
            return m_places.value(key.toCaseFolded(), -1);
        for (qsizetype place = 0; place < m_entries.size(); ++place) {
            if (sameText(m_entries[place].key, key))
                return place;
        }
        return -1;
    }
    void tabulate()
    {
        for (qsizetype place = 0; place < m_entries.size(); ++place)
            m_places.insert(m_entries[place].key.toCaseFolded(), place);
    }

    QList<Entry> m_entries;
    QHash<QString, qsizetype> m_places; // empty for a few entries
};
