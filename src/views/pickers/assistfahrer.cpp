/*
 * Lets the user pick a driver from a list ordered by name. The work is done by PickerWindow; here
 * it gets the columns, the searched fields and the ways in which a typed text may name a driver.
 * Joining first name and surname in SQL lets "Anna Mei" fit "Anna Meier", which neither column
 * would do alone.
 */
#include "views/pickers/assistfahrer.h"

wAssistFahrer::wAssistFahrer(const PickerCall &call)
    : PickerWindow(call, {.settings = u"wAssistFahrer"_s,
                          .title = u"Auswahl Fahrer(in)"_s,
                          .columns = {{u"Pers-Nr"_s, 60, &cFahrer::personalNr},
                                      {u"Matchcode"_s, 150, &cFahrer::matchcode},
                                      {u"Name"_s, 90, &cFahrer::name},
                                      {u"Vorname"_s, 90, &cFahrer::vorname},
                                      {u"Ort"_s, 100, &cFahrer::ort},
                                      {u"Tel-Nr"_s, 100, &cFahrer::telefon}},
                          .searched = cFahrer::searched(),
                          .order = u"Name"_s,
                          .named = {u"PersNr_id"_s, u"Matchcode"_s},
                          // Others are found by their country, as all Swiss are by "Sch".
                          .begun = {u"Matchcode"_s, u"Name"_s, u"Vorname || ' ' || Name"_s}})
{
}
