// Which columns of a list are shown, and in what order.
#pragma once

#include "ui/choicelists.h"
#include "ui/controls.h"
#include "ui/window.h"

class wLBSpaltenverwaltung : public cWindowModal {
public:
    explicit wLBSpaltenverwaltung(bListBrowser &list);

    ChoiceLists Spalten{u"Verfügbare Spalten"_s, u"Aktive Spalten"_s};
    bLabel LInfo;
    bPushButton PBCancel{u"Abbrechen"_s}, PBOK{u"OK"_s};
};
