#include "views/masterdata/kostenstellenverwaltung.h"

wKostenstellenVerwaltung::wKostenstellenVerwaltung(const iQueryContext &context)
    : ListPage(context, {.area = Access::Kostenstellen,
                         .noun = {Noun::Die, u"Kostenstelle"_s, u"Kostenstellen"_s},
                         .columns = {{u"Name"_s, u"2*"_s, &cKostenstelle::name},
                                     {u"Beschreibung"_s, u"5*"_s, &cKostenstelle::beschreibung}}})
{
}
