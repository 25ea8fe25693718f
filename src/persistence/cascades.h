// Deletes journeys or trips with all that belongs to them, any number at once. Conditions are the program's
// own texts, with "?1", "?2" and so on for the values.
#pragma once

#include "core/errors.h"

#include <QVariant>

class Database;

bool deleteFahrten(Database &database, ErrorList &errors, const QString &where, const QVariantList &values);
bool deleteReisen(Database &database, ErrorList &errors, const QString &where, const QVariantList &values);
