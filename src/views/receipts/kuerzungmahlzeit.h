// Which meals a hotel provided; asked with its bill.
#pragma once

#include "content/editwindow.h"

class wKuerzungMahlzeit : public EditWindow {
public:
    wKuerzungMahlzeit();
    bool ask(); // false: the user has given up

    bCheckBox CBFrueh{u"Kürzung Frühstück"_s}, CBMittag{u"Kürzung Mittagessen"_s},
        CBAbend{u"Kürzung Abendessen"_s}, CBOhneBeleg{u"Nur Kürzung ohne Beleg"_s};
    bLabel STHinweis; // why a meal can't be chosen

private:
    void accept() override;

    bool m_ok = false;
};
