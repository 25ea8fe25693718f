// A template for new journeys of the logbook.
#pragma once

#include "business/journeys/vorlage.h"

class cFahrtVorlage : public cVorlage {
public:
    using cVorlage::cVorlage;

    const FieldTable &fields() const override;

    static Selection selection(const Vorlagensuche &search);

protected:
    const char *vorgabe() const override { return "AL_FB_StandardFahrt"; }
};
