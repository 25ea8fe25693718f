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
        for (const Entry &entry : entries)
            set(entry.key, entry.value);
    }

    bool has(const QString &key) const { return m_places.contains(key.toCaseFolded()); }
    QVariant value(const QString &key, const QVariant &missing = {}) const
    {
        const auto place = m_places.constFind(key.toCaseFolded());
        return place == m_places.constEnd() ? missing : m_entries[*place].value;
    }
    QString text(const QString &key) const { return value(key).toString(); }

    void set(const QString &key, const QVariant &value)
    {
        const QString folded = key.toCaseFolded();
        const auto place = m_places.constFind(folded);
        if (place != m_places.constEnd()) {
            m_entries[*place].value = value;
            return;
        }
        m_places.insert(folded, m_entries.size());
        m_entries.append({key, value});
    }

    void remove(const QString &key)
    {
        const QString folded = key.toCaseFolded();
        if (!m_places.contains(folded))
            return;
        const qsizetype gone = m_places.take(folded);
        m_entries.removeAt(gone);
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
    QList<Entry> m_entries;
    QHash<QString, qsizetype> m_places;
};
