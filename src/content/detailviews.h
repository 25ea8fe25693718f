// What belongs to the record that is selected in a list page, in one of several views: its details, its
// receipts, its bookings.
//
//     cReiseHistorie::cReiseHistorie() : DetailViews(u"cReiseHistorie"_s) // whose settings keep the choice
//     {
//         add({u"0"_s, u"Details"_s, Info, [this] { … }});            // a DetailList
//         add({u"2"_s, u"Buchungen"_s, LBBuchungen, [this] { … }});   // a list, filled when it is seen
//         LBBuchungen.PrefLoad(settings(), u"_Buchung"_s);
//         restore();
//     }
//     show(trip ? u"Reise-Nr.: "_s + trip->reiseNr : QString(), trip ? trip->GetRowID() : 0);
#pragma once

#include "ui/choice.h"
#include "ui/container.h"
#include "ui/controls.h"

struct DetailView {
    QString tag, caption;
    QWidget &page;
    std::function<void()> fill; // from the record that is shown
    RowId record = 0;           // that it was last filled from
};

class DetailViews : public cContainerControl {
public:
    explicit DetailViews(const QString &settingsName);

    void add(const DetailView &view);
    void addButton(QWidget &button); // before the choice of views
    void restore();                  // the view that was chosen last, once all are there
    const std::shared_ptr<cPropertyList> &settings() const { return pList; }

    void show(const QString &header, RowId record); // without a record nothing can be chosen
    QString shown() const { return PMArt.RowTagAsString(); }

    bLabel LHeader;
    bPopupMenu PMArt;

private:
    void fill();

    std::vector<DetailView> m_views;
    QHBoxLayout *m_buttons;
    bPagePanel m_pages;
    RowId m_record = 0;
};
