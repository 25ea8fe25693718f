// Where a trip leads that is made from several journeys: one of their destinations, by way of those stops
// that the user leaves ticked.
//
//     if (wReiseErstellen(journeys, trip.strecke).ask())
#pragma once

#include "business/journeys/fahrt.h"
#include "content/editwindow.h"
#include "ui/choice.h"
#include "ui/listbox.h"

class wReiseErstellen : public EditWindow {
public:
    wReiseErstellen(const std::vector<std::shared_ptr<cFahrt>> &journeys, Strecke &way);

    struct Halt {
        cZwischenziel ziel;
        QString text;
        bool taken = true;
    };
    bPopupMenu PMReiseziel;
    RecordRows<Halt> halte;
    bListbox LBZwischenziel{halte};

private:
    void offer(const cAdresse &destination);
    void offer(const cZwischenziel &stop);
    void accept() override;

    Strecke &m_strecke;
    QList<cAdresse> m_ziele;
};
