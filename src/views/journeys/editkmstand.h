// Corrects the reading at which a stored journey arrived. The user enters the reading or how much it differs.
#pragma once

#include "business/journeys/fahrt.h"
#include "content/editwindow.h"
#include "ui/numberfield.h"

class wEditKmStand : public EditWindow {
public:
    explicit wEditKmStand(const cFahrt &journey);

    cTextFieldKilometer EFKmAnkunftAlt, EFKmAnkunftNeu, EFKmDifferenz;
    bRadioButton RBNaechsteAendern{u"Nur den Anfangskilometerstand der folgenden Fahrt anpassen."_s, true},
        RBAlleAendern{u"Kilometerstände aller nachfolgenden Fahrten anpassen."_s};

private:
    void accept() override;

    const cFahrt &m_fahrt;
};
