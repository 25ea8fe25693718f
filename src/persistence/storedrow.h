// Identifier, version and time of a record's row. When a transaction that saved the record is rolled back,
// they become what they were, wherever the record has been moved to meanwhile.
#pragma once

#include "core/types.h"

#include <QDateTime>
#include <functional>
#include <memory>

class StoredRow {
public:
    RowId id = 0;
    int version = 0;
    QDateTime timestamp; // tells a later row from a deleted one whose identifier it got

    StoredRow() = default;
    StoredRow(const StoredRow &other) : id(other.id), version(other.version), timestamp(other.timestamp) {}
    StoredRow(StoredRow &&other) noexcept
        : id(other.id),
          version(other.version),
          timestamp(std::move(other.timestamp)),
          m_self(std::move(other.m_self))
    {
        follow();
    }
    // What is assigned is another row: the old one's transaction no longer concerns it.
    StoredRow &operator=(StoredRow other) noexcept
    {
        leave();
        id = other.id;
        version = other.version;
        timestamp = std::move(other.timestamp);
        m_self = std::move(other.m_self);
        follow();
        return *this;
    }
    ~StoredRow() { leave(); }

    std::function<void()> restorer()
    {
        if (!m_self)
            m_self = std::make_shared<StoredRow *>(this);
        return [self = m_self, id = id, version = version, timestamp = timestamp] {
            if (*self) {
                (*self)->id = id;
                (*self)->version = version;
                (*self)->timestamp = timestamp;
            }
        };
    }

private:
    void follow()
    {
        if (m_self)
            *m_self = this;
    }
    void leave()
    {
        if (m_self)
            *m_self = nullptr;
    }

    std::shared_ptr<StoredRow *> m_self;
};
