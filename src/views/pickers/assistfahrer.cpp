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
                          .searched = {u"PersNr_id"_s, u"Matchcode"_s, u"Vorname"_s, u"Name"_s, u"Strasse"_s,
                                       u"Plz"_s, u"Ort"_s, u"Land"_s, u"Notizen"_s},
                          .order = u"Name"_s})
{
}

bool wAssistFahrer::isNamed(const cFahrer &driver, const QString &text) const
{
    return sameText(driver.personalNr, text) || sameText(driver.matchcode, text);
}
