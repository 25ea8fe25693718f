// A vehicle in use.
#pragma once

#include "business/vehicles/fahrzeug.h"
#include "content/pickerwindow.h"

class wAssistFahrzeug : public PickerWindow<cFahrzeug> {
public:
    explicit wAssistFahrzeug(const PickerCall &call);

protected:
    Selection selection(const QString &text) override;
};
