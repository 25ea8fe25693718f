// What a new journey starts with: the vehicle's last journey, the firm's defaults, and for the first journey
// of a vehicle the reading at which its logbook starts.
#pragma once

#include "business/journeys/fahrt.h"

// The parameter of the editor with the number of the vehicle that a new journey is made with.
const QString fahrzeugKey = u"Fahrzeug"_s;
// With true it only shows a stored one.
const QString ansehenKey = u"Ansehen"_s;

// After another one that was just entered it goes on where that one ended, unless the firm wants another day.
void setVorgaben(cFahrt &journey, const cFahrzeug &vehicle, bool nachEingabe);

void setFahrer(cFahrt &journey, const std::shared_ptr<const cFahrer> &driver);

// A copy follows the last journey of its vehicle, with as many kilometres.
void setKopie(cFahrt &journey);
