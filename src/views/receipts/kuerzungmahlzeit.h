// Which meals a hotel provided; asked with its bill.
#pragma once

#include "content/editwindow.h"

class wKuerzungMahlzeit : public EditWindow {
public:
    wKuerzungMahlzeit();

    bCheckBox CBFrueh{u"Kürzung Frühstück"_s}, CBMittag{u"Kürzung Mittagessen"_s},
        CBAbend{u"Kürzung Abendessen"_s}, CBOhneBeleg{u"Nur Kürzung ohne Beleg"_s};
    bLabel STHinweis; // why a meal can't be chosen

    struct Mahlzeit {
        bCheckBox &box;
        QChar letter; // in the days of trips
        Qt::CheckState before = Qt::Unchecked;

        void show(std::optional<bool> provided); // nothing: on some of the days, until the user decides
        bool isChanged() const { return box.checkState() != before; }
    };
    std::array<Mahlzeit, 3> mahlzeiten{{{CBFrueh, u'F'}, {CBMittag, u'M'}, {CBAbend, u'A'}}};
};
