#include "persistence/lookup.h"

#include "database/reconnect.h"

#include <set>

QString Selection::reversed(const QString &order)
{
    QStringList columns = order.split(u' ', Qt::SkipEmptyParts);
    for (QString &column : columns)
        column = column.startsWith(u'-') ? column.mid(1) : u'-' + column;
    return columns.join(u' ');
}

void Selection::narrow(const QString &condition, const QVariantList &conditionValues)
{
    where = where.isEmpty() ? condition : u"(%1) AND (%2)"_s.arg(where, condition);
    values << conditionValues;
    scans = true;
}

void Selection::narrow(const Selection &other)
{
    const bool scanned = scans || other.scans;
    if (!other.where.isEmpty())
        narrow(other.where, other.values);
    scans = scanned;
}

void Selection::search(const QStringList &columns, const QString &text)
{
    if (!text.isEmpty() && !columns.isEmpty())
        narrow(columns.join(u" LIKE ? OR "_s) + u" LIKE ?"_s,
               QVariantList(columns.size(), u'%' + text + u'%'));
}

void Selection::among(const QString &column, const QStringList &choice)
{
    if (!choice.isEmpty())
        narrow(column + u" IN (?"_s + u", ?"_s.repeated(choice.size() - 1) + u')',
               QVariantList(choice.begin(), choice.end()));
}

// The same statement serves up to 64 of them: it is compiled once. It can't take thousands of values.
Selection withIds(const QList<RowId> &ids)
{
    constexpr qsizetype count = 64;
    if (ids.size() > count) {
        Selection selection{.ofAllFirms = true};
        selection.among(u"_rowid"_s, ids);
        return selection;
    }
    QVariantList values(ids.begin(), ids.end());
    values.resize(count, RowId(0));
    return {.where = u"_rowid IN (?"_s + u", ?"_s.repeated(count - 1) + u')',
            .values = values,
            .ofAllFirms = true};
}

// FROM … is the caller's; this is what follows it.
static QString clauses(const iQueryContext &context, const FieldTable &table, const Selection &selection,
                       QVariantList &values)
{
    CheckDBConnect(context.GetDB()); // without it what follows fails
    const QString unindexed = selection.scans ? u"+"_s : QString();
    QStringList conditions;
    if (!selection.where.isEmpty())
        conditions << u'(' + selection.where + u')';
    values = selection.values;
    if (table.hasFirm() && !selection.ofAllFirms) {
        conditions << unindexed + table.ofFirm();
        values << context.GetFirmaID();
    }
    QString sql = conditions.isEmpty() ? QString() : u" WHERE "_s + conditions.join(u" AND "_s);
    QStringList orders;
    for (const QString &order : selection.order.split(u' ', Qt::SkipEmptyParts)) {
        const bool descending = order.startsWith(u'-');
        const QString column = order.mid(descending);
        const QString sorting = table.sorting(column);
        const Field *field = table.find(column);
        if (!sorting.isEmpty())
            orders << unindexed + sorting + (field && field->isText ? u" COLLATE GERMAN"_s : QString()) +
                          (descending ? u" DESC"_s : QString());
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

static Rows selectColumns(const iQueryContext &context, const FieldTable &table, const QString &columns,
                          const Selection &selection)
{
    QVariantList values;
    const QString rest = clauses(context, table, selection, values);
    return context.GetDB().select(u"SELECT "_s + columns + u" FROM "_s + table.table + rest, values);
}

static Rows selectColumns(const iQueryContext &context, ErrorList &errors, const FieldTable &table,
                          const QString &columns, const Selection &selection)
{
    const Rows rows = selectColumns(context, table, columns, selection);
    if (!rows.ok())
        context.GetDB().addError(errors);
    return rows;
}

std::optional<qint64> count(const iQueryContext &context, const FieldTable &table, const Selection &selection)
{
    const Rows rows = selectColumns(context, table, u"COUNT(*)"_s, selection);
    return rows.ok() ? std::optional(rows.first().value(0).toLongLong()) : std::nullopt;
}

QList<RowId> rowIds(const iQueryContext &context, ErrorList &errors, const FieldTable &table,
                    const Selection &selection)
{
    std::vector<qint64> none;
    return rowIds(context, errors, table, selection, {}, none);
}

QList<RowId> rowIds(const iQueryContext &context, ErrorList &errors, const FieldTable &table,
                    const Selection &selection, const QString &column, std::vector<qint64> &numbers)
{
    QVariantList values;
    const QString rest = clauses(context, table, selection, values);
    const QString columns = column.isEmpty() ? u"_rowid"_s : u"_rowid, "_s + column;
    Statement rows = context.GetDB().prepare(u"SELECT %1 FROM %2"_s.arg(columns, table.table) + rest);
    if (rows.ok())
        rows.bindAll(values);
    QList<RowId> result;
    while (rows.next()) {
        result << rows.integer(0);
        if (!column.isEmpty())
            numbers.push_back(rows.integer(1));
    }
    if (!rows.ok())
        context.GetDB().addError(errors);
    return result;
}

std::optional<int> nextNumber(const iQueryContext &context, const FieldTable &table, const QString &column,
                              const Selection &selection)
{
    Q_ASSERT(table.has(column));
    const Rows rows = selectColumns(context, table, u"MAX(%1)"_s.arg(column), selection);
    return rows.ok() ? std::optional(rows.first().value(0).toInt() + 1) : std::nullopt;
}

cMenuList menu(const iQueryContext &context, ErrorList &errors, const FieldTable &table,
               const QString &column, Selection selection)
{
    Q_ASSERT(table.has(column));
    if (selection.order.isEmpty())
        selection.order = column;
    cMenuList result;
    for (const Rows::Row row : selectColumns(context, errors, table, column + u", _rowid"_s, selection))
        result.AddRow(row.value(0).toString(), row.value(1).toLongLong());
    return result;
}

QStringList sortedTexts(const QStringList &texts)
{
    const auto before = [](const QString &a, const QString &b) { return compareText(a, b) < 0; };
    std::set<QString, decltype(before)> sorted(texts.begin(), texts.end());
    sorted.erase(QString());
    return {sorted.begin(), sorted.end()};
}

// Each text leads to the next one in the index of the column: so years of rows needn't be read.
cMenuList enteredTexts(const iQueryContext &context, ErrorList &errors, const FieldTable &table,
                       const QString &column)
{
    Q_ASSERT(table.has(column) && table.hasFirm());
    CheckDBConnect(context.GetDB());
    const Rows rows = context.GetDB().select(
        u"WITH RECURSIVE entered(value) AS (SELECT '' UNION ALL SELECT (SELECT %1 FROM %2 WHERE %3 AND "
        "%1 > entered.value ORDER BY %1 LIMIT 1) FROM entered WHERE value IS NOT NULL) "
        "SELECT value FROM entered"_s.arg(column, table.table, table.ofFirm()),
        {context.GetFirmaID()});
    if (!rows.ok())
        context.GetDB().addError(errors);
    return cMenuList(sortedTexts(rows.texts()));
}
