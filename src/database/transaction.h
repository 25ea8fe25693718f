// Begins a transaction, or joins the open one of the same connection: its share can then fail alone. What was
// not committed when it goes out of scope is rolled back.
#pragma once

#include "database/database.h"

class Transaction {
public:
    Transaction(Database &database, ErrorList &errors);
    ~Transaction();
    Transaction(const Transaction &) = delete;
    Transaction &operator=(const Transaction &) = delete;

    bool isOpen() const { return m_open; }
    bool commit(); // a failure is in the list, and everything is rolled back
    void rollback();

    // Runs the insert of one row. A share that does no more than this needs no savepoint, which is a third of
    // the work of saving many records: should it fail after all, the row is deleted again.
    bool insertRow(Statement &insert, const QString &table);

    // Runs when the outermost transaction has been committed, or as soon as this share is rolled back, be it
    // by an outer one.
    void onCommit(std::function<void()> action);
    void onRollback(std::function<void()> action);

private:
    bool isInPlace() { return !m_outermost || !m_database.isOpen() || m_database.isInPlace(); }
    bool hasSavepoint() const { return m_database.m_unsaved == 0; } // only the innermost one may ask
    void leave();
    std::vector<Database::Action> takeActions();

    Database &m_database;
    ErrorList &m_errors;
    const bool m_outermost;
    const size_t m_firstAction;
    bool m_open = false;
    QString m_loneTable; // of the row that was inserted without a savepoint
    RowId m_loneRow = 0;
};
