// A criterion as it stands in the filter palette: its caption, its editor and a button that removes it.
#pragma once

#include "content/fsegeditor.h"
#include "ui/buttons.h"

class cFSegment : public cContainerControl {
public:
    explicit cFSegment(const Criterion &criterion);

    const std::unique_ptr<cFSegEditor> editor;
    bLabel LName;
    cPSCanvasButton CBDeleteItem{u"edit-delete"_s, u"Diesen Filter entfernen"_s}; // not for a default one
    Event<void()> NewClose; // the button was pressed; the filter doesn't have the criterion any more
};
