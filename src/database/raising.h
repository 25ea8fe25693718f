// For work on several tables that is given up at its first failure, however deep that lies: what answers
// false elsewhere raises an exception here. Its reason is in the errors then, and not in the system log.
#pragma once

#include "database/context.h"
#include "database/transaction.h"

namespace mDatabase {

// Rolled back unless it is committed.
std::unique_ptr<Transaction> StartTransactionNT(Database &database, ErrorList &errors);
void CommitTransactionNT(Database &database, Transaction &transaction);

Rows RunNT(const iQueryContext &context, ErrorList &errors, const QString &sql,
           const QVariantList &values = {});
void UpdateNT(Database &database, ErrorList &errors, const QString &sql, const QVariantList &values = {});

} // namespace mDatabase
