// A template for new journeys of the logbook.
#pragma once

#include "business/journeys/vorlage.h"

class cFahrt;

class cFahrtVorlage : public cVorlage {
public:
    using cVorlage::cVorlage;

    const FieldTable &fields() const override;

    void uebernehmen(const cFahrt &journey); // for the next ones like it

    static Selection selection(const Vorlagensuche &search);

protected:
    const char *vorgabe() const override { return "AL_FB_StandardFahrt"; }
};
