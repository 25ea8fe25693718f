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
    Dictionary(std::initializer_list<Entry> entries);

    bool has(const QString &key) const { return placeOf(key) >= 0; }
    QVariant value(const QString &key, const QVariant &missing = {}) const
    {
        const qsizetype place = placeOf(key);
        return place < 0 ? missing : m_entries[place].value;
    }
    QString text(const QString &key) const { return value(key).toString(); }

    void set(const QString &key, const QVariant &value);
    void remove(const QString &key);

    void clear() { *this = {}; }
    qsizetype size() const { return m_entries.size(); }
    bool isEmpty() const { return m_entries.isEmpty(); }
    auto begin() const { return m_entries.cbegin(); }
    auto end() const { return m_entries.cend(); }
    bool operator==(const Dictionary &other) const { return m_entries == other.m_entries; }

private:
    enum { Few = 32 }; // are found faster, and kept in less memory, without the table of places

    qsizetype placeOf(const QString &key) const;
    void tabulate();

    QList<Entry> m_entries;
    QHash<QString, qsizetype> m_places; // empty for a few entries
};
