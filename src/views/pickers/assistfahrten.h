// Journeys of the logbook: for a trip those of its vehicle that go on where its others end, see Fahrtenwahl;
// else a single one that isn't printed and that no trip has, from the day "DatumBis" on until
// somebody searches.
#pragma once

#include "business/trips/reisefahrten.h"
#include "content/pickerwindow.h"

class wAssistFahrten : public PickerWindow<cFahrt> {
public:
    explicit wAssistFahrten(const PickerCall &call);

    RowId choose();

protected:
    RowId readRows(const QString &text, ErrorList &errors) override;
    Selection selection(const QString &text) override;

private:
    bool areNeighbours() const;
    std::vector<cFahrt> chain();

    const std::shared_ptr<Fahrtenwahl> m_choice; // none for a single journey
    QList<RowId> m_offered;                      // for the trip, also what the search hides
    std::set<RowId> m_taken;                     // by other trips
};
