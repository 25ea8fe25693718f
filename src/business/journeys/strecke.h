// Where a journey, a trip or a template leads.
#pragma once

#include "business/journeys/zwischenziel.h"
#include "core/detail.h"

struct cAdresse {
    QString plz, ort, strasse;
    bool operator==(const cAdresse &) const = default;
};

struct Strecke {
    cAdresse start, ziel;
    QList<cZwischenziel> zwischenziel;
    bool operator==(const Strecke &) const = default;

    Details GetDetailInfo() const;
};

class cFahrer;
cAdresse adresseOf(const cFahrer &driver);

// When a journey or trip began or ended, for its details. It has times unless it begins and ends at 00:00.
QString GetZeitpunktText(const QDateTime &zeitpunkt, bool mitUhrzeit);

// Notes as lists show them. Those of older files have another end of line.
QString inEinerZeile(QString notizen);
