// Sets the password of the built-in user "System", who can log in only with one.
#pragma once

#include "ui/controls.h"
#include "ui/textfield.h"
#include "ui/window.h"

class wSystemKennwort : public cWindowModal {
public:
    wSystemKennwort();
    std::optional<QString> entered; // empty: "System" can't log in any more

    bLabel STHinweis;
    bTextField EFKennwort, EFWiederholung;
    bPushButton PBCancel{u"Abbrechen"_s}, PBOK{u"OK"_s};
};
