// The receipts of a journey or trip, in a pane below its list, with the totals of those that are selected:
//
//     cBelegAnsicht Belege{context};
//     Belege.NewSummen = [this](const Totals &totals) { FireSummen(totals); };
//     Belege.show(cBeleg::REISE, trip.reise_id);
#pragma once

#include "business/masterdata/steuersatz.h"
#include "business/receipts/beleg.h"
#include "content/totals.h"
#include "ui/container.h"
#include "ui/listbox.h"

// In every list of receipts: their type, and where they came from, by BelegGetArt().
Cell belegartCell(const iQueryContext &context, const cBeleg &receipt);
Cell herkunftCell(int art);

// Says how many receipts are deleted with their journeys or trips.
void nameBelege(Question &question, const iQueryContext &context, const Selection &theirs);

class cBelegAnsicht : public cContainerControl {
public:
    explicit cBelegAnsicht(const iQueryContext &context);

    void show(cBeleg::Source owner, RowId id); // 0: nobody's
    Event<void(const Totals &)> NewSummen;

    RecordRows<std::shared_ptr<cBeleg>> rows;
    bListbox LBBelege{rows};

private:
    void sumUp();

    const iQueryContext m_context;
    std::shared_ptr<const Steuersaetze> m_steuersaetze;
};
