// What belongs to the selected trip, in a pane below their list: its details, receipts, bookings and
// journeys.
#pragma once

#include "business/journeys/fahrt.h"
#include "business/trips/reise.h"
#include "content/belegansicht.h"
#include "content/detaillist.h"
#include "content/detailviews.h"

class cReiseHistorie : public DetailViews {
public:
    explicit cReiseHistorie(const iQueryContext &context);

    void UpdateView(std::shared_ptr<const cReise> trip); // or none

    Event<void(RowId journey)> NewFahrt; // the user wants to see it in the logbook

    DetailList Info;
    cBelegAnsicht Belegliste;
    RecordRows<cBuchungsliste> buchungen;
    bListbox LBBuchungen{buchungen};
    RecordRows<cFahrt> fahrten;
    bListbox LBFahrten{fahrten};

private:
    void showDetails();
    void showBookings();
    void showJourneys();

    const iQueryContext m_context;
    std::shared_ptr<const cReise> m_trip;
    std::shared_ptr<const Steuersaetze> m_steuersaetze;
};
