#include "rules/pauschalarten.h"

#include "rules/belegarten.h"
#include "rules/countryset.h"

namespace {

struct RateKind {
    int countries;
    const char16_t *name;
};

constexpr RateKind rateKinds[] = {
    {0, u""},
    {CH | DE, u"Sachbezug"},
    {CH | DE | AT, u"Kilometerpauschale"},
    {CH | DE | AT, u"Inlandpauschale"},
    {CH | DE | AT, u"Auslandpauschale"},
    {CH | DE | AT, u"Kürzung"},
    {CH, u"Öffentlicher Verkehr"},
};

struct RateType {
    int countries;
    int art, typ;
    const char16_t *name;
};

using P = Pauschalart;

// In the order of the menus.
constexpr RateType rateTypes[] = {
    {CH | DE, P::Sachbezug, 1, u"Sachbezug Frühstück"},
    {CH | DE, P::Sachbezug, 2, u"Sachbezug Mittagessen"},
    {CH | DE, P::Sachbezug, 3, u"Sachbezug Abendessen"},
    {CH, P::Sachbezug, 4, u"Kleinausgaben-EB bis 20 CHF"},
    {CH, P::Sachbezug, 5, u"Kleinausgaben-EB bis 50 CHF"},
    {CH, P::Sachbezug, 6, u"Kleinausgaben Eigenbeleg"},
    {CH, P::Sachbezug, 7, u"Repräsentationsspesen"},
    {CH, P::Sachbezug, 8, u"Sonstige Spesen"},

    {CH, P::Kilometer, 1, u"KM-Pauschale (Auto bis 1000 kg)"},
    {CH, P::Kilometer, 2, u"KM-Pauschale (Auto bis 2000 kg)"},
    {CH, P::Kilometer, 3, u"KM-Pauschale (Moped/Mofa)"},
    {CH, P::Kilometer, 4, u"KM-Pauschale (Velo)"},
    {CH, P::Kilometer, 5, u"KM-Pauschale (Geschäftswagen)"},
    {CH, P::Kilometer, 6, u"KM-Pauschale (Taxi)"},
    {DE | AT, P::Kilometer, 1, u"KM-Pauschale (Auto)"},
    {DE, P::Kilometer, 2, u"KM-Pauschale (Motorrad)"},
    {DE, P::Kilometer, 3, u"KM-Pauschale (Moped)"},
    {AT, P::Kilometer, 2, u"KM-Pauschale (Motorrad ab 250 ccm)"},
    {AT, P::Kilometer, 3, u"KM-Pauschale (Moped bis 250 ccm)"},
    {DE | AT, P::Kilometer, 4, u"KM-Pauschale (Fahrrad)"},
    {DE, P::Kilometer, 5, u"Mitfahrer (Auto)"},
    {DE, P::Kilometer, 6, u"Mitfahrer (Motorrad)"},
    {DE, P::Kilometer, 7, u"Wohnung/Arbeit"},
    {AT, P::Kilometer, 6, u"Mitfahrer"},

    {CH | DE, P::Inland, 1, u"Übernachtung"},
    {CH, P::Inland, 3, u"Übernachtung Privat"},
    {CH, P::Inland, 2, u"Verpflegung"},
    {DE, P::Inland, 4, u"Verpflegung 24h"},
    {DE, P::Inland, 3, u"Verpflegung ab 14h"},
    {DE, P::Inland, 2, u"Verpflegung ab 8h"},
    {AT, P::Inland, 2, u"Tagesgeld Inland"},
    {AT, P::Inland, 1, u"Nächtigungsgeld Inland"},

    {CH | DE, P::Ausland, 1, u"Übernachtung"},
    {CH, P::Ausland, 3, u"Übernachtung Privat"},
    {CH, P::Ausland, 2, u"Verpflegung"},
    {DE, P::Ausland, 4, u"Verpflegung 24h"},
    {DE, P::Ausland, 3, u"Verpflegung ab 14h"},
    {DE, P::Ausland, 2, u"Verpflegung ab 8h"},
    {AT, P::Ausland, 2, u"Tagesgeld Ausland"},
    {AT, P::Ausland, 1, u"Nächtigungsgeld Ausland"},

    {CH | DE | AT, P::Kuerzung, 1, u"Kürzung Frühstück"},
    {CH | DE | AT, P::Kuerzung, 2, u"Kürzung Mittagessen"},
    {CH | DE | AT, P::Kuerzung, 3, u"Kürzung Abendessen"},
};

} // namespace

QString Pauschalart::ArtGetString(int art, Country country)
{
    const bool exists =
        art > 0 && art < int(std::size(rateKinds)) && hasRule(rateKinds[art].countries, country);
    return exists ? QString::fromUtf16(rateKinds[art].name) : QString();
}

cMenuList Pauschalart::ArtGetMenuList(Country country)
{
    cMenuList rows;
    for (int art = Sachbezug; art <= Verkehr; ++art) {
        if (const QString name = ArtGetString(art, country); !name.isEmpty())
            rows.AddRow(name, art);
    }
    return rows;
}

cMenuList Pauschalart::GetMenuList(int art, Country country)
{
    if (art == Verkehr && country == Country::Switzerland)
        return OEVGetMenuList();
    cMenuList rows;
    for (const RateType &type : rateTypes) {
        if (type.art == art && hasRule(type.countries, country))
            rows.AddRow(QString::fromUtf16(type.name), type.typ);
    }
    return rows;
}

cMenuList Pauschalart::OEVGetMenuList()
{
    cMenuList rows;
    for (int art = 1; art <= 14; ++art)
        rows.AddRow(OEVGetName(art), art);
    return rows;
}

cMenuList Pauschalart::EigenbelegGetMenuList()
{
    cMenuList rows;
    for (const int typ : {6, 4, 5, 7, 8})
        rows.AddRow(CHGetNameEigenbeleg(typ), typ);
    return rows;
}

QString Pauschalart::CHGetNameEigenbeleg(int typ)
{
    switch (typ) {
    case 4:
        return u"Kleinausgaben bis 20 CHF"_s;
    case 5:
        return u"Kleinausgaben bis 50 CHF"_s;
    case 6:
        return u"Kleinausgaben"_s;
    case 7:
        return u"Repräsentationsspesen"_s;
    case 8:
        return u"Sonstige Spesen"_s;
    default:
        return {};
    }
}
