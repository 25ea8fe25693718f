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

// The source of a receipt is 11 for a journey and 12 for a trip. What belongs to both stays with the one that
// is kept.

bool deleteFahrten(Database &database, ErrorList &errors, const QString &where, const QVariantList &values)
{
    const QString journeys = u"SELECT _rowid FROM FAHRT WHERE "_s + where;
    const QString receipts = u"BELEG WHERE Source = 11 AND Source_id IN (%1)"_s.arg(journeys);
    return executeAll(
               database, errors,
               {u"UPDATE BELEG SET Source = 12, Source_id = Reise_id, Reise_id = 0 WHERE Source = 11 AND "
                "Reise_id <> 0 AND Source_id IN (%1)"_s.arg(journeys)},
               values) &&
           deleteAttachments(database, errors, cDBEntity::BELEG, u"SELECT _rowid FROM "_s + receipts,
                             values) &&
           deleteAttachments(database, errors, cDBEntity::FAHRT, journeys, values) &&
           executeAll(database, errors,
                      {u"DELETE FROM "_s + receipts,
                       u"DELETE FROM REISEFAHRT WHERE (Firma_id, Fahrzeug_id, Fahrt_id) IN "
                       "(SELECT Firma_id, Fahrzeug_id, Fahrt_id FROM FAHRT WHERE %1)"_s.arg(where),
                       u"DELETE FROM FAHRT WHERE "_s + where},
                      values);
}

bool deleteReisen(Database &database, ErrorList &errors, const QString &where, const QVariantList &values)
{
    const QString trips = u"(SELECT Firma_id, Reise_id FROM REISE WHERE %1)"_s.arg(where);
    const QString receipts = u"BELEG WHERE Source = 12 AND (Firma_id, Source_id) IN "_s + trips;
    QStringList statements{u"UPDATE BELEG SET Reise_id = 0 WHERE Source = 11 AND (Firma_id, Reise_id) IN "_s +
                               trips,
                           u"DELETE FROM "_s + receipts};
    for (const QString &table : {u"TAGESPAUSCHALE"_s, u"REISEFAHRT"_s, u"BUCHUNGSLISTE"_s, u"VORSCHUSS"_s})
        statements << u"DELETE FROM %1 WHERE (Firma_id, Reise_id) IN "_s.arg(table) + trips;
    statements << u"DELETE FROM REISE WHERE "_s + where;
    return deleteAttachments(database, errors, cDBEntity::BELEG, u"SELECT _rowid FROM "_s + receipts,
                             values) &&
           deleteAttachments(database, errors, cDBEntity::REISE, u"SELECT _rowid FROM REISE WHERE "_s + where,
                             values) &&
           executeAll(database, errors, statements, values);
}
