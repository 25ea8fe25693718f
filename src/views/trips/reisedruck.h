// Trips on paper. A row for each print says what it is called in the menu of the trips, which forms it has,
// and what fills them:
//
//     printTrips(reisedrucke[1], context, trips, filter.GetFilterText());
#pragma once

#include "business/masterdata/formularnt.h"
#include "business/trips/abrechnung.h"
#include "business/trips/reisesaetze.h"
#include "forms/formdata.h"

struct GedruckteReise {
    cReise reise;
    Reisekostenabrechnung abrechnung;

    // Benefits in kind that don't reduce the payout.
    double lohnsteuerAnteil() const { return reise.modusSachbezug ? 0 : abrechnung.summen.sachbezug; }
    // The payout as it is booked: what accounting has got stays when rates are corrected.
    double gebucht() const;
};

struct Druckauftrag {
    iQueryContext context;
    std::shared_ptr<const Reisesaetze> rates;
    QString filter; // what it lets through
    std::vector<GedruckteReise> reisen = {};
};

struct Reisedruck {
    QString caption; // in the menu, before " drucken..."
    QString titel;   // of the dialog, before " drucken"
    cFormularNT::Gruppe formulare;
    std::vector<cFormData> (*documents)(const Druckauftrag &job);
    bool ofSelected = false; // else of all that are listed
    bool onlyWhole = false;  // nothing is printed when a trip is missing
    bool needsRates = false; // says which ones are missing
};
extern const std::vector<Reisedruck> reisedrucke;

// In this order. What can't be loaded is reported, and left out.
void printTrips(const Reisedruck &print, const iQueryContext &context, const QList<RowId> &trips,
                const QString &filter);

// What fills the forms; in druckbericht.cpp and drucklisten.cpp.
std::vector<cFormData> GetReiseberichte(const Druckauftrag &job); // one for each trip
std::vector<cFormData> GetReiseliste(const Druckauftrag &job);
std::vector<cFormData> GetReiseabrechnung(const Druckauftrag &job);
std::vector<cFormData> GetReisebelege(const Druckauftrag &job);
std::vector<cFormData> GetReisebuchungen(const Druckauftrag &job);

// What several of them share: the beginning of a list, which says by what its trips were chosen; an amount in
// units of the currency, and a row with its number, which says whether its day begins there.
cFormData listData(const Druckauftrag &job, const QString &name, const QString &filter);

template <class T, class Value>
FormField<T> betragsfeld(const QString &name, Value value)
{
    return {name, [=](const T &row) { return FormValue(std::invoke(value, row) / 100); }};
}

template <class T>
struct Druckzeile : T {
    int nummer = 0;
    bool neuerTag = true;
};

template <class T>
std::vector<Druckzeile<T>> druckzeilen(const std::vector<T> &records)
{
    std::vector<Druckzeile<T>> rows;
    for (const T &record : records) {
        Druckzeile<T> row{record, int(rows.size())};
        if constexpr (requires { record.datum; })
            row.neuerTag = rows.empty() || rows.back().datum != record.datum;
        rows.push_back(row);
    }
    return rows;
}

bool SetAbrechnung(cFormData &data, const std::vector<cAbrechnungsliste> &rows);

struct Buchungszeile : cBuchungsliste {
    double steuerBetrag = 0;
    double nettoBetrag() const { return summeSW - steuerBetrag; }
    QString reisetitel = {};
    bool mitBuchungen = true;
};

// The bookings of a trip with their taxes, also for its window. The costs are summed before what follows
// them, if there are so many rows.
std::vector<Buchungszeile> GetBuchungszeilen(const cReise &trip, const std::vector<cBuchungsliste> &lines,
                                             const Steuersaetze *taxes, size_t summedFrom,
                                             bool beforePayout = true);
bool SetBuchungen(cFormData &data, const QString &table, const std::vector<Buchungszeile> &rows);
