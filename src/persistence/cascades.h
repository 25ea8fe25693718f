// Deletes journeys or trips with all that belongs to them, any number at once. Conditions are the program's
// own texts, with "?1", "?2" and so on for the values.
#pragma once

#include "core/errors.h"
#include "database/context.h"
#include "persistence/entity.h"

#include <QVariant>

bool deleteFahrten(Database &database, ErrorList &errors, const QString &where, const QVariantList &values);
bool deleteReisen(Database &database, ErrorList &errors, const QString &where, const QVariantList &values);
// What a journey (by its row) or a trip (by its number) drops of its receipts, by their rows.
bool deleteBelege(const iQueryContext &context, ErrorList &errors, cDBEntity::DB_ENTITY owner, RowId ownerId,
                  const QList<RowId> &rows);
