// The journeys of the logbook that belong to a trip.
#pragma once

#include "business/journeys/fahrt.h"
#include "business/trips/reise.h"

#include <set>

std::vector<cFahrt> GetReiseFahrten(const cReise &trip, ErrorList &errors); // by their numbers

// From now on it has these ones of its vehicle. The receipts that it took over from a journey leave with it:
// another trip may claim them.
void SetReiseFahrten(cReise &trip, const std::vector<cFahrt> &before, const std::vector<cFahrt> &now);

// What the picker of journeys is asked for a trip. It stands among its parameters as a
// std::shared_ptr<Fahrtenwahl>, and has the trip's new journeys when the user has chosen some.
const QString fahrtenwahlKey = u"Fahrtenwahl"_s;

struct Fahrtenwahl {
    RowId fahrzeug = 0, reise = 0; // their numbers
    QDateTime von, bis;
    std::vector<cFahrt> fahrten;

    bool has(RowId journey) const;

    // Those of its vehicle within the trip, in whose texts, moments or readings the text is found.
    Selection offered(const QString &text = {}) const;
};
std::set<RowId> GetVergebeneFahrten(const iQueryContext &context, ErrorList &errors,
                                    const Fahrtenwahl &choice); // the journeys of other trips
