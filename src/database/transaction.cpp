#include "database/transaction.h"

#include <sqlite3.h>

Transaction::Transaction(Database &database, ErrorList &errors)
    : m_database(database),
      m_errors(errors),
      m_level(database.m_levels.size())
{
    // Locks for writing at once: a transaction that reads first could fail on its first write.
    m_open = database.execute(isOutermost() ? u"BEGIN IMMEDIATE"_s : u"SAVEPOINT share"_s);
    if (m_open)
        database.m_levels.emplace_back();
    else
        database.addError(errors);
}

Transaction::~Transaction()
{
    rollback();
}

bool Transaction::commit()
{
    if (!m_open)
        return false;
    // The database ends a transaction by itself when, say, the disk is full.
    const bool alive = !sqlite3_get_autocommit(m_database.handle());
    if (!alive || !m_database.execute(isOutermost() ? u"COMMIT"_s : u"RELEASE share"_s)) {
        if (alive)
            m_database.addError(m_errors);
        else
            fail(m_errors, u"Die Transaktion wurde von der Datenbank abgebrochen."_s);
        rollback();
        return false;
    }
    m_open = false;
    Database::Level level = std::move(m_database.m_levels.back());
    m_database.m_levels.pop_back();
    if (!isOutermost()) {
        Database::Level &outer = m_database.m_levels.back();
        std::move(level.onCommit.begin(), level.onCommit.end(), std::back_inserter(outer.onCommit));
        std::move(level.onRollback.begin(), level.onRollback.end(), std::back_inserter(outer.onRollback));
        return true;
    }
    for (const auto &action : level.onCommit)
        action();
    return true;
}

void Transaction::rollback()
{
    if (!std::exchange(m_open, false))
        return;
    Database::Level level = std::move(m_database.m_levels.back());
    m_database.m_levels.pop_back();
    if (!sqlite3_get_autocommit(m_database.handle())) {
        if (isOutermost())
            m_database.execute(u"ROLLBACK"_s);
        else if (m_database.execute(u"ROLLBACK TO share"_s))
            m_database.execute(u"RELEASE share"_s);
    }
    for (auto action = level.onRollback.rbegin(); action != level.onRollback.rend(); ++action)
        (*action)();
}

void Transaction::onCommit(std::function<void()> action)
{
    if (m_open)
        m_database.m_levels.back().onCommit.push_back(std::move(action));
}

void Transaction::onRollback(std::function<void()> action)
{
    if (m_open)
        m_database.m_levels.back().onRollback.push_back(std::move(action));
}
