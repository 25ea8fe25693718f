#include "database/transaction.h"

#include <QScopedValueRollback>

Transaction::Transaction(Database &database, ErrorList &errors)
    : m_database(database),
      m_errors(errors),
      m_outermost(database.m_transactions == 0),
      m_firstAction(database.m_actions.size())
{
    // Locks for writing at once: a transaction that reads first could fail on its first write.
    if (m_outermost &&
        !(isInPlace() && database.execute(u"BEGIN IMMEDIATE"_s) && database.hasKnownSchema())) {
        database.addError(errors);
        return;
    }
    m_open = true;
    ++database.m_transactions;
    if (m_outermost)
        database.m_hasWritten = false;
    else
        ++database.m_unsaved;
}

Transaction::~Transaction()
{
    rollback();
}

bool Transaction::insertRow(Statement &insert, const QString &table)
{
    if (hasSavepoint() || m_loneRow != 0)
        return insert.run();
    if (!m_database.openSavepoints(1))
        return false;
    m_database.m_unsaved = 0;
    const bool inserted = insert.run();
    m_database.m_unsaved = 1;
    if (inserted) {
        m_loneTable = table;
        m_loneRow = m_database.lastRowId();
    }
    return inserted;
}

void Transaction::leave()
{
    m_open = false;
    --m_database.m_transactions;
    if (!hasSavepoint())
        --m_database.m_unsaved;
}

std::vector<Database::Action> Transaction::takeActions()
{
    std::vector<Database::Action> &all = m_database.m_actions;
    const auto first = all.begin() + m_firstAction;
    std::vector<Database::Action> own(std::make_move_iterator(first), std::make_move_iterator(all.end()));
    all.erase(first, all.end());
    return own;
}

bool Transaction::commit()
{
    if (!m_open)
        return false;
    const QString end = m_outermost ? u"COMMIT"_s : hasSavepoint() ? u"RELEASE share"_s : QString();
    if (!m_database.transactionLives() || !isInPlace() || !(end.isEmpty() || m_database.execute(end))) {
        m_database.addError(m_errors);
        rollback();
        return false;
    }
    leave();
    if (!m_outermost)
        return true; // what was noted is the outer one's now
    for (const Database::Action &action : takeActions()) {
        if (action.atCommit)
            action.run();
    }
    return true;
}

void Transaction::rollback()
{
    if (!m_open)
        return;
    const bool saved = hasSavepoint();
    leave();
    const QScopedValueRollback code(m_database.m_errorCode); // of what led here
    const QScopedValueRollback message(m_database.m_errorMessage);
    if (m_database.hasTransaction()) {
        const bool undone =
            !m_outermost &&
            (!saved ||
             (m_database.execute(u"ROLLBACK TO share"_s) && m_database.execute(u"RELEASE share"_s))) &&
            (m_loneRow == 0 ||
             m_database.execute(u"DELETE FROM %1 WHERE _rowid = ?"_s.arg(m_loneTable), {m_loneRow}));
        if (!undone)
            m_database.execute(u"ROLLBACK"_s);
    }
    const std::vector<Database::Action> actions = takeActions();
    for (auto action = actions.rbegin(); action != actions.rend(); ++action) {
        if (!action->atCommit)
            action->run();
    }
}

void Transaction::onCommit(std::function<void()> action)
{
    if (m_open)
        m_database.m_actions.push_back({true, std::move(action)});
}

void Transaction::onRollback(std::function<void()> action)
{
    if (m_open)
        m_database.m_actions.push_back({false, std::move(action)});
}
