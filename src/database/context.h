// The first argument of every record, lookup and list: on which database, for which firm and which user.
#pragma once

#include "core/types.h"

#include <memory>

class Database;

class iQueryContext {
public:
    // Without a database it is the one that is being worked on, also after a reconnection; without a user
    // the one who is logged in.
    explicit iQueryContext(RowId firma = 0, RowId user = 0, std::shared_ptr<Database> database = nullptr)
        : m_firma(firma),
          m_user(user),
          m_database(std::move(database))
    {
    }

    Database &GetDB() const;  // a closed one when none is open
    RowId GetFirmaID() const; // a warning without one: IsContextOK() asks for that
    RowId GetUserID() const;
    bool IsContextOK() const { return m_firma != 0; }
    QString ToString() const;

    iQueryContext withFirma(RowId firma) const { return iQueryContext(firma, m_user, m_database); }
    iQueryContext withDatabase(const std::shared_ptr<Database> &database) const
    {
        return iQueryContext(m_firma, m_user, database);
    }
    std::shared_ptr<Database> database() const;

private:
    RowId m_firma;
    RowId m_user;
    std::shared_ptr<Database> m_database;
};
