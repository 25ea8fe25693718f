// Asks for the standard chart whose numbers the accounts get.
#pragma once

#include "business/masterdata/kontenplan.h"
#include "content/editwindow.h"
#include "ui/listbox.h"

class wKontenplanAuswahl : public EditWindow {
public:
    wKontenplanAuswahl();

    std::optional<Kontenplan::Standard> choose(); // nothing when the user has given up

    RecordRows<QString> plaene{{{{.name = u"Kontenplan"_s, .width = u"1*"_s}, std::identity()}}};
    bListbox LBAuswahl{plaene};
    bLabel STInfo;
};
