#include "views/templates/favorlagenverwaltung.h"

wFaVorlageBearbeiten::wFaVorlageBearbeiten(const EditorCall &call)
    : VorlageEditor(call, u"wFaVorlageBearbeiten"_s,
                    {.quelle = u"Fahrt"_s,
                     .art = cFahrt::Dienstlich,
                     .arten = cFahrt::FahrtArtGetMenuList(),
                     .eingaben = eingabenInFahrten,
                     .fahrer = u"Fahrer(in)"_s,
                     .neuer = u"Neue(r) Fahrer(in)..."_s,
                     .bearbeiten = u"Fahrer(in) bearbeiten..."_s,
                     .grund = u"Grund der Fahrt"_s})
{
    subject = u"Die Fahrtenvorlage"_s;
    notSaved = u"Die Fahrtenvorlage konnte nicht gesichert werden!"_s;
    Vorlage.PMLand.hide();
}
