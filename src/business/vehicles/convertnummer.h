// A number as people give them to drivers, receipts and trips: "RE-2024-17" is the 17th of the group
// "RE-2024-".
#pragma once

#include "core/types.h"

struct cConvertNummer {
    QString gruppe;
    int gruppeNr = 0;

    static cConvertNummer Split(const QString &nummer);
    QString Join() const; // without leading zeros that the number had
};
