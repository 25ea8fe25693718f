#include "views/pickers/assistfahrzeug.h"

wAssistFahrzeug::wAssistFahrzeug(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistFahrzeug"_s,
                          .title = u"Fahrzeugauswahl"_s,
                          .columns = {{u"Kennzeichen"_s, 150, &cFahrzeug::kennzeichen},
                                      {u"Fahrzeug-Typ"_s, 300, &cFahrzeug::typ}},
                          .named = {u"Kennzeichen"_s}})
{
}

Selection wAssistFahrzeug::selection(const QString &text)
{
    return matching(cFahrzeug::conditions(), {{u"kennzeichen"_s, text}, {u"historischAusblenden"_s, true}},
                    u"Kennzeichen"_s);
}
