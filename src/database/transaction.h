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

    // Runs when the outermost transaction has been committed, or as soon as this share is rolled back, be it
    // by an outer one.
    void onCommit(std::function<void()> action);
    void onRollback(std::function<void()> action);

private:
    bool isOutermost() const { return m_level == 0; }

    Database &m_database;
    ErrorList &m_errors;
    size_t m_level;
    bool m_open;
};
