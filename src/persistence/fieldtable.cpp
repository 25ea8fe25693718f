#include "persistence/fieldtable.h"

#include "core/text.h"

static Properties propertiesOf(const std::vector<Field> &fields)
{
    Properties properties;
    for (const Field &field : fields)
        properties.push_back({field.column, field.get, field.set});
    return properties;
}

static std::vector<Field> joined(std::vector<Field> fields, const std::vector<Field> &more)
{
    fields.insert(fields.end(), more.begin(), more.end());
    return fields;
}

static QString computation(const Field &field)
{
    return u'(' + QString::fromLatin1(field.select) + u')';
}

// A new row's identifier when the last one belonged to a row that is deleted; else nothing, and the database
// takes the next one.
static QString behindDeleted(const FieldTable &table)
{
    return u"SELECT CAST(value AS INTEGER) + 1 FROM _SYS_APP_PREFERENCES WHERE key = '%1' AND "
           "CAST(value AS INTEGER) >= IFNULL((SELECT MAX(_rowid) FROM %2), 0)"_s.arg(table.lastDeleted(),
                                                                                     table.table);
}

FieldTable::FieldTable(const FieldTable &table, const std::vector<Field> &more)
    : FieldTable(table.table.toLatin1(), table.key.toLatin1(), joined(table.fields, more), table.owner)
{
}

FieldTable::FieldTable(const char *table, const char *key, std::vector<Field> fields, Owner owner)
    : table(QString::fromLatin1(table)),
      key(QString::fromLatin1(key)),
      fields(std::move(fields)),
      owner(owner),
      kind(cDBEntity::ofTable(this->table)),
      properties(propertiesOf(this->fields))
{
    const auto columns = [&](bool heavy) {
        QStringList result;
        if (hasFirm())
            result << u"Firma_id"_s;
        for (const Field &field : this->fields) {
            if (field.isWritten(heavy))
                result << QString::fromLatin1(field.column);
        }
        return result;
    };
    const auto select = [&](bool heavy) {
        QStringList read{u"_rowid"_s, u"_version"_s, u"_timestamp"_s};
        if (hasFirm())
            read << u"Firma_id"_s;
        for (const Field &field : this->fields) {
            if (field.isRead(heavy))
                read << (field.kind == Computed ? computation(field) : QString::fromLatin1(field.column));
        }
        return u"SELECT "_s + read.join(u", "_s) + u" FROM "_s + this->table;
    };
    const auto update = [&](const QStringList &columns) {
        return u"UPDATE "_s + this->table + u" SET _timestamp = ?, _version = ?"_s +
               (columns.isEmpty() ? QString() : u", "_s + columns.join(u" = ?, "_s) + u" = ?"_s) +
               u" WHERE _rowid = ?"_s;
    };
    const QStringList all = columns(true);
    const QStringList light = columns(false);
    m_selectAll = select(true);
    m_selectLight = select(false);
    m_version = u"SELECT _version, _timestamp FROM %1 WHERE _rowid = ?"_s.arg(this->table);
    m_insert = u"INSERT INTO %1 (%2) VALUES ((%3), ?, 1%4)"_s.arg(
        this->table, (QStringList{u"_rowid"_s, u"_timestamp"_s, u"_version"_s} + all).join(u", "_s),
        behindDeleted(*this), u", ?"_s.repeated(all.size()));
    m_updateAll = update(all);
    m_updateLight = update(light);
}

QString FieldTable::ofFirm() const
{
    switch (owner) {
    case OfFirm:
        return u"Firma_id = ?"_s;
    case OfFirmOrAll:
        return u"Firma_id IN (0, ?)"_s;
    default:
        return {};
    }
}

const Field *FieldTable::find(QStringView column) const
{
    for (const Field &field : fields) {
        if (sameText(QString::fromLatin1(field.column), column))
            return &field;
    }
    return nullptr;
}

bool FieldTable::has(QStringView column) const
{
    for (const QStringView common : {u"_rowid"_s, u"_timestamp"_s, u"_version"_s}) {
        if (sameText(common, column))
            return true;
    }
    return (hasFirm() && sameText(u"Firma_id", column)) || find(column);
}

QString FieldTable::sorting(const QString &column) const
{
    const Field *field = find(column);
    if (field && field->kind == Computed)
        return computation(*field);
    return has(column) ? column : QString();
}
