// The trips that a receipt can still go into: they are not exported, and end on its day, "Datum", or later.
#pragma once

#include "business/trips/reise.h"
#include "content/pickerwindow.h"

class wAssistReisen : public PickerWindow<cReise> {
public:
    explicit wAssistReisen(const PickerCall &call);

protected:
    Selection selection(const QString &text) override;
};
