#include "business/trips/reisetexte.h"

#include "business/trips/reise.h"

#include <span>

QString cReise::FahrzeugArtGetString(int fahrzeugart, Country country)
{
    const QString swiss[] = {u"kein Fahrzeug"_s, u"Personenwagen"_s, u"Motorrad/Motorroller"_s,
                             u"Moped/Mofa"_s,    u"Velo"_s,          u"Geschäftswagen"_s,
                             u"Taxi"_s};
    const QString others[] = {u"kein Fahrzeug"_s, u"Kraftwagen"_s, u"Motorrad/Motorroller"_s, u"Moped/Mofa"_s,
                              u"Fahrrad"_s};
    const std::span<const QString> names =
        country == Country::Switzerland ? std::span<const QString>(swiss) : std::span<const QString>(others);
    return fahrzeugart >= 0 && fahrzeugart < int(names.size()) ? names[fahrzeugart] : QString();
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
