// Sets the password of the built-in user "System", who can log in only with one.
#pragma once

#include "content/editwindow.h"
#include "ui/textfield.h"

class wSystemKennwort : public EditWindow {
public:
    wSystemKennwort();

    bLabel STHinweis;
    bTextField EFKennwort, EFWiederholung; // empty: "System" can't log in any more
};
