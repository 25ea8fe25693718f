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
               {u"MFAHRZEUG_ART"_s, u"Fahrzeugart"_s, Always, editChoice(u"art"_s, 0, GetArtAuswahl)},
               {u"MFAHRZEUG_HISTORISCHAUS"_s, u"Anzeigeoptionen"_s, Always,
                editSwitches({{u"historischAusblenden"_s, u"Historische ausblenden"_s}})},
               {u"MFAHRZEUG_KENNZEICHEN"_s, u"Kennzeichen"_s, Always, editText(u"kennzeichen"_s)},
               {u"MFAHRZEUG_HERSTELLER"_s, u"Hersteller/Typ"_s, OnRequest, editText(u"hersteller"_s)},
               {u"FILTER_NOTIZ"_s, u"Notiz"_s, OnRequest, editText(u"notiz"_s)}})
{
}

Fahrzeugsuche cFilterFahrzeug::search() const
{
    Fahrzeugsuche search{.kennzeichen = text(u"kennzeichen"_s),
                         .typ = text(u"hersteller"_s),
                         .notizen = text(u"notiz"_s),
                         .ohneHistorische = flag(u"historischAusblenden"_s)};
    if (const int status = number(u"status"_s))
        search.status = status == 1 ? cFahrzeug::Dienst : cFahrzeug::Privat;
    if (const int art = number(u"art"_s))
        search.art = art;
    return search;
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
    for (const auto &[value, caption] :
         {std::pair(u"kennzeichen"_s, u"Kennzeichen"_s), std::pair(u"hersteller"_s, u"Hersteller"_s),
          std::pair(u"notiz"_s, u"Notiz"_s)}) {
        if (!text(value).isEmpty())
            parts << u"%1 enthält: '%2'"_s.arg(caption, text(value));
    }
    return parts.join(u" / "_s);
}
