// A template for trips.
#pragma once

#include "business/trips/reisevorlage.h"
#include "content/pickerwindow.h"

class wAssistReisevorlage : public PickerWindow<cReiseVorlage> {
public:
    explicit wAssistReisevorlage(const PickerCall &call);

protected:
    std::vector<cReiseVorlage> records(const QString &text, ErrorList &errors) override;
};
