// A dialog of fields with the buttons "Abbrechen" and "OK".
#pragma once

#include "ui/controls.h"
#include "ui/window.h"

class EditWindow : public cWindowModal {
public:
    bool ask(); // false: the user has given up

    bPushButton PBCancel{u"Abbrechen"_s}, PBOK{u"OK"_s};

protected:
    explicit EditWindow(const QString &title = {});

    void setFields(const Item &fields);                      // above the buttons
    void setFields(const Item &fields, const Item &buttons); // where there are more of them
    void setResizable(); // after it: the user gives the window the size that he likes
    bool isResizable() const { return layout()->sizeConstraint() != QLayout::SetFixedSize; }

    virtual void accept(); // OK was pressed: closes it
    bool accepted = false;
};
