// The field of a driver or traveller: by his matchcode, or by his name when he has none.
//
//     cFahrerFeld EFFahrer{u"Auswahl Fahrer(in)"_s};
#pragma once

#include "business/vehicles/fahrer.h"
#include "content/pickerfield.h"

class cFahrerFeld : public PickerField<cFahrer> {
public:
    explicit cFahrerFeld(const QString &title)
        : PickerField(
              [](const cFahrer &f) { return f.matchcode.isEmpty() ? f.GetFahrerName() : f.matchcode; }, title)
    {
    }
};
