#include "persistence/cascades.h"

#include "persistence/attachmentitem.h"

static bool executeAll(Database &database, ErrorList &errors, const QStringList &statements,
                       const QVariantList &values)
{
    for (const QString &statement : statements) {
        if (!database.execute(statement, values))
            return database.addError(errors);
    }
    return true;
}

// Of journeys or of trips: those that are their own and those that two of them share. What belongs to both
// stays with the one that is kept; whoever has it open elsewhere must not bring its former owner back. The
// source of a receipt is 11 for a journey and 12 for a trip.
static bool deleteReceipts(Database &database, ErrorList &errors, cDBEntity::DB_ENTITY owner,
                           const QString &own, const QString &shared, const QVariantList &values)
{
    const QString kept =
        owner == cDBEntity::FAHRT ? u"Source = 12, Source_id = Reise_id, Reise_id = 0"_s : u"Reise_id = 0"_s;
    const QString keep =
        u"UPDATE BELEG SET %1, _version = _version + 1 WHERE Source = 11 AND Reise_id <> 0 AND "_s.arg(kept);
    const QString receipts = u"BELEG WHERE Source = %1 AND "_s.arg(owner) + own;
    return executeAll(database, errors, {keep + shared}, values) &&
           deleteAttachments(database, errors, cDBEntity::BELEG, u"SELECT _rowid FROM "_s + receipts,
                             values) &&
           executeAll(database, errors, {u"DELETE FROM "_s + receipts}, values);
}

bool deleteBelege(const iQueryContext &context, ErrorList &errors, cDBEntity::DB_ENTITY owner, RowId ownerId,
                  const QList<RowId> &rows)
{
    if (rows.isEmpty())
        return true;
    QStringList numbers;
    for (const RowId row : rows)
        numbers << QString::number(row);
    const QString these = u"_rowid IN (%1) AND Firma_id = ?1 AND "_s.arg(numbers.join(u','));
    return deleteReceipts(context.GetDB(), errors, owner, these + u"Source_id = ?2"_s,
                          these + (owner == cDBEntity::REISE ? u"Reise_id = ?2"_s : u"Source_id = ?2"_s),
                          {context.GetFirmaID(), ownerId});
}

bool deleteFahrten(Database &database, ErrorList &errors, const QString &where, const QVariantList &values)
{
    const QString journeys = u"SELECT _rowid FROM FAHRT WHERE "_s + where;
    const QString ofThem = u"Source_id IN (%1)"_s.arg(journeys);
    return deleteReceipts(database, errors, cDBEntity::FAHRT, ofThem, ofThem, values) &&
           deleteAttachments(database, errors, cDBEntity::FAHRT, journeys, values) &&
           executeAll(database, errors,
                      {u"DELETE FROM REISEFAHRT WHERE (Firma_id, Fahrzeug_id, Fahrt_id) IN "
                       "(SELECT Firma_id, Fahrzeug_id, Fahrt_id FROM FAHRT WHERE %1)"_s.arg(where),
                       u"DELETE FROM FAHRT WHERE "_s + where},
                      values);
}

bool deleteReisen(Database &database, ErrorList &errors, const QString &where, const QVariantList &values)
{
    const QString trips = u"(SELECT Firma_id, Reise_id FROM REISE WHERE %1)"_s.arg(where);
    QStringList statements;
    for (const QString &table : {u"TAGESPAUSCHALE"_s, u"REISEFAHRT"_s, u"BUCHUNGSLISTE"_s, u"VORSCHUSS"_s})
        statements << u"DELETE FROM %1 WHERE (Firma_id, Reise_id) IN "_s.arg(table) + trips;
    statements << u"DELETE FROM REISE WHERE "_s + where;
    return deleteReceipts(database, errors, cDBEntity::REISE, u"(Firma_id, Source_id) IN "_s + trips,
                          u"(Firma_id, Reise_id) IN "_s + trips, values) &&
           deleteAttachments(database, errors, cDBEntity::REISE, u"SELECT _rowid FROM REISE WHERE "_s + where,
                             values) &&
           executeAll(database, errors, statements, values);
}
