#include "views/masterdata/kostenstellen.h"

wKostenstellenVerwaltung::wKostenstellenVerwaltung(const PageCall &call)
    : ListPage(call, {.columns = {{u"Name"_s, u"2*"_s, &cKostenstelle::name},
                                  {u"Beschreibung"_s, u"5*"_s, &cKostenstelle::beschreibung}}})
{
}

wKostenstelleBearbeiten::wKostenstelleBearbeiten(const EditorCall &call)
    : RecordEditor(call, u"wKostenstelleBearbeiten"_s)
{
    bind(EFGruppe, &cKostenstelle::name);
    bind(EFBeschreibung, &cKostenstelle::beschreibung);
    bind(EFBemerkung, &cKostenstelle::bemerkung);
    setFields(form({{u"Name:"_s, chars(EFGruppe, 12)},
                    {u"Beschreibung:"_s, atLeast(EFBeschreibung, 30)},
                    {u"Bemerkung:"_s, EFBemerkung}}));
}
