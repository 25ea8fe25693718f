// Where a journey, a trip or a template leads.
#pragma once

#include "business/journeys/zwischenziel.h"

struct cAdresse {
    QString plz, ort, strasse;
    bool operator==(const cAdresse &) const = default;
};

struct Strecke {
    cAdresse start, ziel;
    QList<cZwischenziel> zwischenziel;
    bool operator==(const Strecke &) const = default;
};
