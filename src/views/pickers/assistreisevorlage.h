// A template for trips.
#pragma once

#include "business/trips/reisevorlage.h"
#include "content/pickerwindow.h"

class wAssistReisevorlage : public PickerWindow<cReiseVorlage> {
public:
    explicit wAssistReisevorlage(const PickerCall &call);

protected:
    Selection selection(const QString &text) override;
};
