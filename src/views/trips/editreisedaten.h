// What a trip is about: who travels, when, where to and why.
#pragma once

#include "business/trips/reise.h"
#include "content/paneeditor.h"

class cEditReiseDaten : public EditorPane<cReise> {
public:
    explicit cEditReiseDaten(const RecordEditor<cReise> &editor);

    bTextField EFVorlage, EFGrund;
    bTextArea TANotizen;
};
