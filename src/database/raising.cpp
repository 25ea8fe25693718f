#include "database/raising.h"

#include "core/log.h"

template <typename Work>
static auto quietly(Database &database, Work work)
{
    database.logsFailures = false;
    auto result = work();
    database.logsFailures = true;
    return result;
}

std::unique_ptr<Transaction> mDatabase::StartTransactionNT(Database &database, ErrorList &errors)
{
    auto transaction = quietly(database, [&] { return std::make_unique<Transaction>(database, errors); });
    if (!transaction->isOpen())
        throw TransactionException(TransactionException::Begin);
    return transaction;
}

void mDatabase::CommitTransactionNT(Database &database, Transaction &transaction)
{
    if (!quietly(database, [&] { return transaction.commit(); }))
        throw TransactionException(TransactionException::Commit);
}

Rows mDatabase::RunNT(const iQueryContext &context, ErrorList &errors, const QString &sql,
                      const QVariantList &values)
{
    if (!context.IsContextOK()) {
        systemLog(LogWarning, u"[cQueryBase.RunNT] The value of 'firma_id' should not be '0'. :: "_s + sql);
    }
    Database &database = context.GetDB();
    const Rows rows = quietly(database, [&] { return database.select(sql, values); });
    if (!rows.ok()) {
        database.addError(errors);
        throw DatabaseException(DatabaseException::Load);
    }
    return rows;
}

void mDatabase::UpdateNT(Database &database, ErrorList &errors, const QString &sql,
                         const QVariantList &values)
{
    if (!quietly(database, [&] { return database.execute(sql, values); })) {
        database.addError(errors);
        throw DatabaseException(DatabaseException::Update);
    }
}
