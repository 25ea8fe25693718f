// Corrects the reading at which a stored journey arrived, and with it those of the later journeys of its
// vehicle: all of them, or nothing.
#pragma once

#include "core/errors.h"
#include "database/context.h"

constexpr int hoechsterKmStand = 9'999'999; // that an odometer shows

enum class Folgefahrten {
    NurNaechste, // starts at the new reading, and arrives where it did
    Alle,        // keep their kilometres: their readings are shifted
};

bool ChangeKmStand(const iQueryContext &context, RowId fahrt, int kmStandAnkunft, Folgefahrten folgefahrten,
                   ErrorList &errors);
