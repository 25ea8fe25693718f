#include "views/vehicles/filterfahrzeug.h"

static cMenuList GetStatusAuswahl()
{
    return {{u"Alle"_s, u"0"_s}, {u"Dienst"_s, u"1"_s}, {u"Privat"_s, u"2"_s}};
}

static cMenuList GetArtAuswahl()
{
    return {{u"Alle"_s, u"0"_s}, {u"Kraftwagen"_s, u"1"_s}, {u"Motorrad"_s, u"2"_s}, {u"Moped"_s, u"3"_s}};
}

cFilterFahrzeug::cFilterFahrzeug(const iQueryContext &context)
    : cFilter(context,
              {{u"MFAHRZEUG_STATUS"_s, u"Status"_s, Always, editChoice(u"status"_s, 0, GetStatusAuswahl)},
               {u"MFAHRZEUG_ART"_s, u"Kfz-Art"_s, Always, editChoice(u"art"_s, 0, GetArtAuswahl)},
               {u"MFAHRZEUG_HISTORISCHAUS"_s, u"Anzeigeoptionen"_s, Always,
                editSwitches({{u"historischAusblenden"_s, u"Historische ausblenden"_s}})}},
              {{u"MFAHRZEUG_KENNZEICHEN"_s, u"Kennzeichen"_s, u"kennzeichen"_s, Always, u"Kennzeichen"_s},
               {u"MFAHRZEUG_HERSTELLER"_s, u"Hersteller/Typ"_s, u"hersteller"_s, OnRequest, u"Hersteller"_s},
               {u"FILTER_NOTIZ"_s, u"Notiz"_s, u"notiz"_s, OnRequest, u"Notiz"_s}})
{
}

QString cFilterFahrzeug::GetFilterText() const
{
    QStringList parts;
    if (number(u"status"_s))
        parts << u"Status: "_s + GetStatusAuswahl().Name4Tag(text(u"status"_s));
    if (number(u"art"_s))
        parts << u"Kfz-Art: "_s + GetArtAuswahl().Name4Tag(text(u"art"_s));
    if (flag(u"historischAusblenden"_s))
        parts << u"Historisch ausblenden"_s;
    return (parts + enteredTexts()).join(u" / "_s);
}
