#include "views/pickers/assistland.h"

wAssistLand::wAssistLand(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistLand"_s,
                          .title = u"Auswahl Land"_s,
                          .columns = {{u"ISOCode"_s, 80, &cLand::isoCode},
                                      {u"Name"_s, 180, &cLand::name},
                                      {u"Gültig ab"_s, 80, &cLand::gueltigAb},
                                      {u"Gültig bis"_s, 80, &cLand::gueltigBis}}})
{
    sortedColumn = 2;
}

Selection wAssistLand::selection(const QString &text)
{
    return Landsuche{.aktiv = false,
                     .von = call.params.value(u"von"_s).toDate(),
                     .bis = call.params.value(u"bis"_s).toDate(),
                     .text = text,
                     .ohne = call.params.value(u"ohne"_s).toStringList()}
        .selection();
}
