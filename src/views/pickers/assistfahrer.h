// A driver or traveller.
#pragma once

#include "business/vehicles/fahrer.h"
#include "content/pickerwindow.h"

// A picker for drivers, set up wholly by its constructor.
class wAssistFahrer : public PickerWindow<cFahrer> {
public:
    explicit wAssistFahrer(const PickerCall &call);
};
