// All flat rates of a firm, read once: computing a trip asks for many of them, day by day.
//
//     const auto rates = ofFirm<Pauschalen>(context, errors); // nothing when they can't be read
//     if (const cPauschale *night = rates->GetPauschaleUebernachtung(art, land, privat)) // there is one
//         if (const auto amount = night->GetPSatzFromDate(day)) // and it is worth something on that day
#pragma once

#include "business/masterdata/land.h"
#include "business/masterdata/pauschale.h"
#include "persistence/named.h"

#include <map>

// What a mileage rate depends on.
struct Kilometerwahl {
    int fahrzeugart = 0;    // as trips have it
    int gewicht = 0;        // in kilograms; counts in Switzerland
    bool mitfahrer = false; // for a passenger
};

class Pauschalen {
public:
    Pauschalen(const iQueryContext &context, ErrorList &errors);

    // The firm's only one of a kind and type, abroad in the country of that name. Nothing when there is none
    // or more than one, as with all that follow.
    const cPauschale *GetObject(int art, int typ, const QString &ausland = {}) const;

    // For a day of a trip: the kind of trip is 1 at home, 2 abroad, and the country the day's own.
    const cPauschale *GetPauschaleVerpflegung(int abwesenheit, int reiseart, const QString &land) const;
    const cPauschale *GetPauschaleUebernachtung(int reiseart, const QString &land, bool privat) const;
    const cPauschale *GetPauschaleKilometer(const Kilometerwahl &fahrt) const;
    const cPauschale *GetPauschaleKuerzung(cPauschale::Mahlzeit mahlzeit) const;
    std::optional<double> SachbezugGetBetrag(cPauschale::Mahlzeit mahlzeit, QDate day) const;

    cMenuList GetFehlende(int art) const; // the types of a kind at home that the firm has no rates for

private:
    using Place = std::tuple<int, int, RowId>; // kind, type and the number of the country abroad

    const cPauschale *allowance(int typ, int reiseart, const QString &land) const;

    QString m_home;
    Country m_country = Country::None; // whose rules hold
    Named<cLand> m_countries;
    std::map<Place, std::vector<cPauschale>> m_rates;
};
