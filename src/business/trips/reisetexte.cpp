#include "business/trips/reisetexte.h"

#include "business/trips/reise.h"
#include "rules/reisefahrzeuge.h"

QString cReise::FahrzeugArtGetString(int fahrzeugart, Country country)
{
    const std::span<const Reisefahrzeug> kinds = reisefahrzeuge(country);
    return fahrzeugart >= 0 && fahrzeugart < int(kinds.size()) ? QString::fromUtf16(kinds[fahrzeugart].name)
                                                               : QString();
}

QString mLookupAndFormat::LookupAbwesenheitName(int abwesenheit, QDate day, Country country)
{
    if (country != Country::Germany)
        return {};
    const bool before2014 = day.isValid() && day.year() < 2014;
    switch (abwesenheit) {
    case 2:
        return before2014 ? u"8-14h"_s : u"8-24h"_s;
    case 3:
        return u"14-24h"_s;
    case 4:
        return u"ab 24h"_s;
    case 5:
        return u"An-/Abreise"_s;
    default:
        return before2014 ? u"bis 8h"_s : u"-"_s;
    }
}

QString mLookupAndFormat::ReiseUebernachtungArtString(int art)
{
    const QString names[] = {u"Pauschal"_s, u"Einzelbeleg"_s, u"Kombiniert"_s};
    return art >= 0 && art < int(std::size(names)) ? names[art] : u"keine"_s;
}
