#include "views/masterdata/kostenstellenverwaltung.h"

wKostenstellenVerwaltung::wKostenstellenVerwaltung(const PageCall &call)
    : ListPage(call, {.columns = {{u"Name"_s, u"2*"_s, &cKostenstelle::name},
                                  {u"Beschreibung"_s, u"5*"_s, &cKostenstelle::beschreibung}}})
{
}
