#include "views/trips/editreisedaten.h"

cEditReiseDaten::cEditReiseDaten(const RecordEditor<cReise> &editor) : EditorPane(editor)
{
    bind(EFVorlage, &cReise::vorlagetext);
    bind(EFGrund, &cReise::grundderreise);
    bind(TANotizen, &cReise::notizen);
    setLayout(form({{u"Titel:"_s, EFVorlage}, {u"Grund:"_s, EFGrund}, {u"Notizen:"_s, TANotizen}}));
}
