// The templates for trips.
#pragma once

#include "business/trips/reise.h"
#include "business/trips/reisevorlage.h"
#include "views/templates/editvorlage.h"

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
