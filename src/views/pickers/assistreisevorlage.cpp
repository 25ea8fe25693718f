#include "views/pickers/assistreisevorlage.h"

#include "views/pickers/spalten.h"

wAssistReisevorlage::wAssistReisevorlage(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistReisevorlage"_s,
                          .title = u"Reisevorlage auswählen"_s,
                          .columns = templateColumns<cReiseVorlage>(u"Reisende(r)"_s, u"Grund der Reise"_s),
                          .searched = {}})
{
}

std::vector<cReiseVorlage> wAssistReisevorlage::records(const QString &text, ErrorList &errors)
{
    return cReiseVorlage::GetList(call.context, errors, {.text = text});
}
