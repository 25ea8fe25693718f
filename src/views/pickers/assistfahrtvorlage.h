// A template for journeys: of one vehicle, whose number stands in the parameter "Fahrzeug", or of all.
#pragma once

#include "business/journeys/fahrtvorlage.h"
#include "content/pickerwindow.h"

class wAssistFahrtvorlage : public PickerWindow<cFahrtVorlage> {
public:
    explicit wAssistFahrtvorlage(const PickerCall &call);

protected:
    Selection selection(const QString &text) override;
};
