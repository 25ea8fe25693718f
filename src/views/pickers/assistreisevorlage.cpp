#include "views/pickers/assistreisevorlage.h"

#include "views/pickers/spalten.h"

wAssistReisevorlage::wAssistReisevorlage(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistReisevorlage"_s,
                          .title = u"Reisevorlage auswählen"_s,
                          .columns = templateColumns<cReiseVorlage>(u"Reisende(r)"_s, u"Grund der Reise"_s)})
{
}

Selection wAssistReisevorlage::selection(const QString &text)
{
    return cReiseVorlage::selection({.text = text});
}
