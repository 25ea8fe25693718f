#include "persistence/lookup.h"

#include "database/reconnect.h"

#include <set>

void Selection::narrow(const QString &condition, const QVariantList &conditionValues)
{
    where = where.isEmpty() ? condition : u"(%1) AND (%2)"_s.arg(where, condition);
    values << conditionValues;
}

void Selection::search(const QStringList &columns, const QString &text)
{
    if (!text.isEmpty())
        narrow(columns.join(u" LIKE ? OR "_s) + u" LIKE ?"_s,
               QVariantList(columns.size(), u'%' + text + u'%'));
}

void Selection::among(const QString &column, const QStringList &choice)
{
    if (!choice.isEmpty())
        narrow(column + u" IN (?"_s + u", ?"_s.repeated(choice.size() - 1) + u')',
               QVariantList(choice.begin(), choice.end()));
}

// FROM … is the caller's; this is what follows it.
static QString clauses(const iQueryContext &context, const FieldTable &table, const Selection &selection,
                       QVariantList &values)
{
    CheckDBConnect(context.GetDB()); // without it what follows fails
    QStringList conditions;
    if (!selection.where.isEmpty())
        conditions << u'(' + selection.where + u')';
    values = selection.values;
    if (table.hasFirm() && !selection.ofAllFirms) {
        conditions << table.ofFirm();
        values << context.GetFirmaID();
    }
    QString sql = conditions.isEmpty() ? QString() : u" WHERE "_s + conditions.join(u" AND "_s);
    QStringList orders;
    for (const QString &order : selection.order.split(u' ', Qt::SkipEmptyParts)) {
        const bool descending = order.startsWith(u'-');
        const QString column = order.mid(descending);
        if (table.has(column))
            orders << column + (descending ? u" DESC"_s : QString());
    }
    if (!orders.isEmpty())
        sql += u" ORDER BY "_s + orders.join(u", "_s);
    if (selection.most > 0)
        sql += u" LIMIT %1"_s.arg(selection.most);
    return sql;
}

Statement selectRecords(const iQueryContext &context, const FieldTable &table, const Selection &selection,
                        bool heavy)
{
    QVariantList values;
    const QString sql = table.select(heavy) + clauses(context, table, selection, values);
    Statement statement = context.GetDB().prepare(sql);
    if (statement.ok())
        statement.bindAll(values);
    return statement;
}

std::optional<qint64> count(const iQueryContext &context, const FieldTable &table, const Selection &selection)
{
    QVariantList values;
    const QString sql = u"SELECT COUNT(*) FROM "_s + table.table + clauses(context, table, selection, values);
    const Rows rows = context.GetDB().select(sql, values);
    return rows.ok() ? std::optional(rows.first().value(0).toLongLong()) : std::nullopt;
}

QList<RowId> rowIds(const iQueryContext &context, ErrorList &errors, const FieldTable &table,
                    const Selection &selection)
{
    QVariantList values;
    const QString sql = u"SELECT _rowid FROM "_s + table.table + clauses(context, table, selection, values);
    const Rows rows = context.GetDB().select(sql, values);
    if (!rows.ok())
        context.GetDB().addError(errors);
    QList<RowId> result;
    for (const Rows::Row row : rows)
        result << row.value(0).toLongLong();
    return result;
}

std::optional<int> nextNumber(const iQueryContext &context, const FieldTable &table, const QString &column,
                              const Selection &selection)
{
    Q_ASSERT(table.has(column));
    QVariantList values;
    const QString sql =
        u"SELECT MAX(%1) FROM "_s.arg(column) + table.table + clauses(context, table, selection, values);
    const Rows rows = context.GetDB().select(sql, values);
    return rows.ok() ? std::optional(rows.first().value(0).toInt() + 1) : std::nullopt;
}

cMenuList menu(const iQueryContext &context, ErrorList &errors, const FieldTable &table,
               const QString &column, Selection selection)
{
    Q_ASSERT(table.has(column));
    if (selection.order.isEmpty())
        selection.order = column;
    QVariantList values;
    const QString sql =
        u"SELECT %1, _rowid FROM "_s.arg(column) + table.table + clauses(context, table, selection, values);
    const Rows rows = context.GetDB().select(sql, values);
    if (!rows.ok())
        context.GetDB().addError(errors);
    cMenuList result;
    for (const Rows::Row row : rows)
        result.AddRow(row.value(0).toString(), row.value(1).toLongLong());
    return result;
}

cMenuList enteredTexts(const iQueryContext &context, ErrorList &errors, const FieldTable &table,
                       const QString &column)
{
    Q_ASSERT(table.has(column));
    QVariantList values;
    const QString sql = u"SELECT DISTINCT %1 FROM "_s.arg(column) + table.table +
                        clauses(context, table, {.where = column + u" <> ''"_s}, values);
    const Rows rows = context.GetDB().select(sql, values);
    if (!rows.ok())
        context.GetDB().addError(errors);
    const auto before = [](const QString &a, const QString &b) { return compareText(a, b) < 0; };
    std::set<QString, decltype(before)> texts;
    for (const QString &text : rows.texts())
        texts.insert(text);
    cMenuList result;
    for (const QString &text : texts)
        result.AddRow(text);
    return result;
}
