// Rows that are read when they are seen, a block at a time: in memory are only their keys, in the order of
// the list, and the records of the last blocks. So a list of 200,000 rows opens at once.
//
//     BlockRows<cFahrt> fahrten{columns, [this](const auto &keys) { return read(keys); }};
//     fahrten.assign(keys);
//
// The key of a stored record is its identifier. Other rows, such as earlier versions of a record, get
// negative ones, and have no identifier for the commands of the list.
#pragma once

#include "ui/listrows.h"

#include <QCache>
#include <QSet>

template <class T>
class BlockRows : public TableRows<T> {
public:
    using Keys = QList<RowId>;
    using Read = std::function<std::vector<T>(const Keys &)>; // a record for each key, in their order
    static constexpr int blockSize = 64;

    BlockRows(typename TableRows<T>::Columns columns, Read read)
        : TableRows<T>(std::move(columns)),
          m_read(std::move(read))
    {
    }

    // Whose cells begin with the text; without it one row after the other is read.
    std::function<Keys(int column, const QString &text)> beginning;
    void assign(Keys keys)
    {
        m_keys = std::move(keys);
        m_blocks.clear();
    }
    void append(RowId key)
    {
        m_blocks.remove(size() / blockSize);
        m_keys.push_back(key);
    }
    bool renew(RowId key) // it has changed; false: it isn't here
    {
        const auto found = std::find(m_keys.begin(), m_keys.end(), key);
        if (found != m_keys.end())
            m_blocks.remove(int(found - m_keys.begin()) / blockSize);
        return found != m_keys.end();
    }

    int size() const override { return int(m_keys.size()); }
    RowId id(int row) const override { return std::max<RowId>(0, m_keys[row]); }
    RowId key(int row) const override { return m_keys[row]; }

    int search(int column, const QString &text, int from) const override
    {
        if (!beginning)
            return TableRows<T>::search(column, text, from);
        const Keys keys = beginning(column, text);
        const QSet<RowId> found(keys.begin(), keys.end());
        for (int i = 0; !found.isEmpty() && i < size(); ++i)
            if (found.contains(m_keys[(from + i) % size()]))
                return (from + i) % size();
        return -1;
    }

    void reorder(const std::vector<int> &order) override
    {
        Keys keys;
        keys.reserve(m_keys.size());
        for (const int row : order)
            keys << m_keys[row];
        assign(std::move(keys));
    }

    using TableRows<T>::at;
    const T &at(int row) const override // until some thousand others have been looked at
    {
        const int number = row / blockSize;
        std::vector<T> *block = m_blocks.object(number);
        if (!block) {
            block = new std::vector<T>(m_read(m_keys.mid(number * blockSize, blockSize)));
            m_blocks.insert(number, block);
        }
        return (*block)[row % blockSize];
    }

private:
    const Read m_read;
    Keys m_keys;
    mutable QCache<int, std::vector<T>> m_blocks{100};
};
