// The field of a driver or traveller, with the button that edits him or enters a new one.
//
//     cFahrerFeld EFFahrer{u"Auswahl Fahrer(in)"_s};
//     CVBEditFahrer.NewAction = [this] { if (EFFahrer.edit()) driverChosen(); };
#pragma once

#include "business/vehicles/fahrer.h"
#include "content/pickerfield.h"

class cFahrerFeld : public PickerField<cFahrer> {
public:
    explicit cFahrerFeld(const QString &title);

    bool edit(); // false: nothing was saved
};
