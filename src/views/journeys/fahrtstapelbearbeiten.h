// Gives several journeys the same values at once.
#pragma once

#include "business/journeys/fahrt.h"
#include "content/stapeleditor.h"
#include "ui/choice.h"

class wFahrtStapelBearbeiten : public StapelEditor {
public:
    wFahrtStapelBearbeiten(cFahrtStapelBearbeiten &change, const iQueryContext &context);

    bCheckBox CBAktivArt{u"Art"_s};
    bPopupMenu PMArt;
};
