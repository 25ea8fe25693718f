#include "business/conversion/olddatabase.h"

#include "core/datetime.h"
#include "core/text.h"

void OldDatabase::giveUp()
{
    m_database.addError(m_errors);
    throw DatabaseException(DatabaseException::Update);
}

void OldDatabase::run(const QString &sql, const QVariantList &values)
{
    if (!m_database.execute(sql, values))
        giveUp();
}

Rows OldDatabase::read(const QString &sql, const QVariantList &values)
{
    const Rows rows = m_database.select(sql, values);
    if (!rows.ok())
        giveUp();
    return rows;
}

Rows OldDatabase::columnsOf(const QString &table)
{
    return read(u"PRAGMA table_info(%1)"_s.arg(quotedName(table)));
}

// None of a table that isn't there.
QStringList OldDatabase::definitionsOf(const QString &table)
{
    return read(u"SELECT sql FROM sqlite_master WHERE type = 'table' AND name = ? COLLATE NOCASE"_s, {table})
        .texts();
}

static QStringList namesOf(const Rows &columns)
{
    return columns.isEmpty() ? QStringList() : columns.texts(columns.columnOf(u"name"));
}

// Texts are compared without regard to letter case.
static QString definitionOf(const QString &table, const QString &columns)
{
    return u"CREATE TABLE %1(_rowid INTEGER PRIMARY KEY, _timestamp TIMESTAMP, _version INTEGER, %2)"_s.arg(
        table, QString(columns).replace(u"VARCHAR"_s, u"VARCHAR COLLATE NOCASE"_s));
}

void OldDatabase::addTable(const QString &table, const QString &columns)
{
    if (definitionsOf(table).isEmpty())
        run(definitionOf(table, columns));
}

void OldDatabase::addColumns(const QString &table, const QString &columns)
{
    const QStringList present = namesOf(columnsOf(table));
    for (const QString &column : columns.split(u", "_s)) {
        if (!present.contains(column.section(u' ', 0, 0), Qt::CaseInsensitive))
            run(u"ALTER TABLE %1 ADD COLUMN %2"_s.arg(table, column));
    }
}

void OldDatabase::changeColumns(const QString &table, const QString &columns)
{
    const QStringList changes = columns.split(u", "_s);
    QStringList kept, definitions;
    bool differs = false;
    for (const Rows::Row column : columnsOf(table)) {
        const QString name = column.text(u"name"_s), type = column.text(u"type"_s);
        QString newType = type;
        for (const QString &change : changes) {
            if (sameText(change.section(u' ', 0, 0), name))
                newType = change.section(u' ', 1);
        }
        differs = differs || !sameText(newType, type);
        if (newType.isEmpty())
            continue;
        kept << name;
        if (!name.startsWith(u'_'))
            definitions << name + u' ' + newType;
    }
    if (differs)
        rebuild(table, definitionOf(table, definitions.join(u", "_s)), kept);
}

// Blanks make no difference that is worth copying a table full of files.
static QString comparable(QString definition)
{
    return definition.remove(u' ').toUpper();
}

void OldDatabase::adoptLayout(const QString &table, const QString &definition)
{
    const QStringList present = definitionsOf(table);
    if (present.isEmpty())
        run(definition);
    else if (comparable(present.first()) != comparable(definition))
        rebuild(table, definition, namesOf(columnsOf(table)));
}

// Rows keep their identifiers. Columns that the new definition doesn't have go.
void OldDatabase::rebuild(const QString &table, const QString &definition, const QStringList &kept)
{
    const QString old = quotedName(table + u" (alt)"_s);
    run(u"ALTER TABLE %1 RENAME TO %2"_s.arg(table, old));
    run(definition);
    QStringList common = namesOf(columnsOf(table));
    common.removeIf([&](const QString &column) { return !kept.contains(column, Qt::CaseInsensitive); });
    run(u"INSERT INTO %1 (%2) SELECT %2 FROM %3"_s.arg(table, common.join(u", "_s), old));
    run(u"DROP TABLE "_s + old);
    makePlain(table);
}

// Also for a day as people type it.
static QString plainDay(const QString &text)
{
    const QDate day = mDateTime::ParseDateSystem(text);
    return day.isValid() ? mDateTime::GetSQLDate(day) : text;
}

void OldDatabase::makePlain()
{
    for (const QString &table :
         read(u"SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite%'"_s).texts())
        makePlain(table);
}

// Other programs may have tables of their own in the file.
void OldDatabase::makePlain(const QString &name)
{
    const Rows columns = columnsOf(name);
    if (!namesOf(columns).contains(u"_version"))
        return;
    const QString table = quotedName(name);
    for (const Rows::Row each : columns) {
        const QString column = quotedName(each.text(u"name"_s)), type = each.text(u"type"_s);
        if (sameText(type, u"BOOLEAN")) {
            run(u"UPDATE %1 SET %2 = lower(%2) IN ('true', 'wahr', 'ja') OR CAST(%2 AS INTEGER) <> 0 WHERE "
                "%2 NOT IN (0, 1)"_s.arg(table, column));
        } else if (sameText(type, u"DATE")) {
            run(u"UPDATE %1 SET %2 = substr(%2, 1, 10) WHERE length(%2) > 10 AND %2 GLOB '[0-9][0-9][0-9][0-9]-*'"_s
                    .arg(table, column));
            rewrite(table, column, plainDay, column + u" GLOB '*[0-9].*[0-9].*[0-9]*'"_s);
        }
    }
}

// Many rows at once: on a server each statement takes its time.
void OldDatabase::store(const QString &table, const QString &column, const QVariantList &changes)
{
    QStringList texts, rows;
    for (int i = 1; i < changes.size(); i += 2) {
        texts << u"WHEN ?%1 THEN ?%2"_s.arg(i).arg(i + 1);
        rows << u"?%1"_s.arg(i);
    }
    if (!changes.isEmpty())
        run(u"UPDATE %1 SET %2 = CASE _rowid %3 END WHERE _rowid IN (%4)"_s.arg(
                table, column, texts.join(u' '), rows.join(u", "_s)),
            changes);
}

void OldDatabase::rewrite(const QString &table, const QString &column, const Form &form, const QString &where,
                          const QString &from)
{
    constexpr int atOnce = 100;
    Statement rows = m_database.prepare(
        u"SELECT _rowid, %1 FROM %2 WHERE %3"_s.arg(from.isEmpty() ? column : from, table, where));
    QVariantList changes;
    while (rows.next()) {
        const QString text = rows.text(1), now = form(text);
        if (!from.isEmpty() || now != text)
            changes << rows.integer(0) << now;
        if (changes.size() == 2 * atOnce)
            store(table, column, std::exchange(changes, {}));
    }
    if (!rows.ok())
        giveUp();
    store(table, column, changes);
}
