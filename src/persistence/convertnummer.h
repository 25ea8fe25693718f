// A number as people give them to drivers, receipts and trips: "RE-2024-17" is the 17th of the group
// "RE-2024-".
#pragma once

#include "persistence/lookup.h"

struct cConvertNummer {
    QString gruppe;
    int gruppeNr = 0;

    static cConvertNummer Split(const QString &nummer);
    // Behind the highest one of the group that the number names, by the columns Gruppe and GruppeNr; nothing
    // when the query failed.
    static std::optional<cConvertNummer> Next(const iQueryContext &context, const FieldTable &table,
                                              const QString &nummer);
    QString Join() const; // without leading zeros that the number had
};
