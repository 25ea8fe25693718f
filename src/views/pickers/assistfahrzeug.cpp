#include "views/pickers/assistfahrzeug.h"

wAssistFahrzeug::wAssistFahrzeug(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistFahrzeug"_s,
                          .title = u"Fahrzeugauswahl"_s,
                          .columns = {{u"Kennzeichen"_s, 150, &cFahrzeug::kennzeichen},
                                      {u"Fahrzeug-Typ"_s, 300, &cFahrzeug::typ}},
                          .searched = {}})
{
}

std::vector<cFahrzeug> wAssistFahrzeug::records(const QString &text, ErrorList &errors)
{
    return cFahrzeug::GetList(call.context, errors,
                              {{u"kennzeichen"_s, text}, {u"historischAusblenden"_s, true}});
}

bool wAssistFahrzeug::isNamed(const cFahrzeug &vehicle, const QString &text) const
{
    return sameText(vehicle.kennzeichen, text);
}
