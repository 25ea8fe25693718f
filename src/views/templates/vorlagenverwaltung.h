// The pages of templates for journeys and for trips, each with its editor.
#pragma once

#include "business/journeys/fahrt.h"
#include "business/journeys/fahrtvorlage.h"
#include "business/trips/reise.h"
#include "business/trips/reisevorlage.h"
#include "views/templates/editvorlage.h"

// The templates for journeys of the logbook.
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

// The templates for trips.
class wReVorlagenVerwaltung : public VorlagenListe<cReiseVorlage> {
public:
    explicit wReVorlagenVerwaltung(const PageCall &call)
        : VorlagenListe(call, u"Reisende(r)"_s, u"Grund der Reise"_s)
    {
    }
};

// Edits one. The parameter "Reise" names the trip that a new one is made from.
class wReVorlageBearbeiten : public VorlageEditor<cReiseVorlage, cReise> {
public:
    explicit wReVorlageBearbeiten(const EditorCall &call);

protected:
    void GetFields() override;
    void SetFields() override;

private:
    void offerCountries();
};
