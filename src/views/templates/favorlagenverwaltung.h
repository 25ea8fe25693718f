// The templates for journeys of the logbook.
#pragma once

#include "business/journeys/fahrt.h"
#include "business/journeys/fahrtvorlage.h"
#include "views/templates/editvorlage.h"

class wFaVorlagenVerwaltung : public VorlagenListe<cFahrtVorlage> {
public:
    explicit wFaVorlagenVerwaltung(const PageCall &call)
        : VorlagenListe(call, u"Fahrer(in)"_s, u"Grund der Fahrt"_s)
    {
    }
};

// Edits one. The parameter "Fahrt" names the journey that a new one is made from.
class wFaVorlageBearbeiten : public VorlageEditor<cFahrtVorlage, cFahrt> {
public:
    explicit wFaVorlageBearbeiten(const EditorCall &call);
};
