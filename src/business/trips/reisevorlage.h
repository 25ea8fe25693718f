// A template for new trips.
#pragma once

#include "business/journeys/vorlage.h"

class cReise;

class cReiseVorlage : public cVorlage {
public:
    using cVorlage::cVorlage;
    RowId ziellandID = 0; // the country's number; 0 for none

    const FieldTable &fields() const override;

    void uebernehmen(const cReise &trip); // for the next ones like it, with whatever vehicle

    static Selection selection(const Vorlagensuche &search);

protected:
    const char *vorgabe() const override { return "AL_RK_StandardReise"; }
};
