// What belongs to the selected journey, in a pane below the logbook: its details and its receipts.
#pragma once

#include "business/journeys/fahrt.h"
#include "content/belegansicht.h"
#include "content/detaillist.h"
#include "content/detailviews.h"

class cFahrtenHistorie : public DetailViews {
public:
    explicit cFahrtenHistorie(const iQueryContext &context);

    void UpdateView(std::shared_ptr<const cFahrt> journey); // or none

    bPushButton PBNeueReise{u"Reise erstellen..."_s}; // from the selected journeys
    DetailList Info;
    cBelegAnsicht Belegliste;

private:
    QString title() const;

    std::shared_ptr<const cFahrt> m_fahrt;
};
