#include "views/pickers/assistfahrtvorlage.h"

#include "views/pickers/spalten.h"

wAssistFahrtvorlage::wAssistFahrtvorlage(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistFahrtvorlage"_s,
                          .title = u"Fahrtvorlage auswählen"_s,
                          .columns = templateColumns<cFahrtVorlage>(u"Fahrer"_s, u"Grund der Fahrt"_s)})
{
    keepsSorting = false;
}

Selection wAssistFahrtvorlage::selection(const QString &text)
{
    return cFahrtVorlage::selection(
        {.fahrzeug = call.params.value(u"Fahrzeug"_s).toLongLong(), .text = text});
}
