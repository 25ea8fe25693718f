// Gives several trips the same values at once.
#pragma once

#include "business/trips/reise.h"
#include "content/stapeleditor.h"

class wReiseStapelBearbeiten : public StapelEditor {
public:
    wReiseStapelBearbeiten(cReiseStapelBearbeiten &change, const iQueryContext &context);

    bCheckBox CBAktivReisetitel{u"Reisetitel"_s}, CBAktivEntwurf{u"Entwurf"_s};
    bTextField EFReisetitel;
    bRadioButton RBEntwurfSet{u"Setzen"_s}, RBEntwurfUnset{u"Nicht setzen"_s, true};
    RadioGroup RGEntwurf{{RBEntwurfSet, true}, {RBEntwurfUnset, false}};
};
