// A vehicle in use.
#pragma once

#include "business/vehicles/fahrzeug.h"
#include "content/pickerwindow.h"

class wAssistFahrzeug : public PickerWindow<cFahrzeug> {
public:
    explicit wAssistFahrzeug(const PickerCall &call);

protected:
    std::vector<cFahrzeug> records(const QString &text, ErrorList &errors) override;
    bool isNamed(const cFahrzeug &vehicle, const QString &text) const override; // by its plate
};
