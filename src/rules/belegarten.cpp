#include "rules/belegarten.h"

#include "persistence/entity.h"

#include <span>

namespace {

struct Belegart {
    const char16_t *shown, *employee, *entrepreneur;
};

// The last three are only Swiss.
constexpr Belegart swissTypes[] = {
    {u"Bus/Bahn bis 50 km", u"Bus/Bahn bis 50 km Arbeitnehmer/in", u"Bus/Bahn bis 50 km Unternehmer/in"},
    {u"Bus/Bahn über 50 km", u"Bus/Bahn über 50 km Arbeitnehmer/in", u"Bus/Bahn über 50 km Unternehmer/in"},
    {u"Taxi bis 50 km", u"Taxi bis 50 km Arbeitnehmer/in", u"Taxi bis 50 km Unternehmer/in"},
    {u"Taxi über 50 km", u"Taxi über 50 km Arbeitnehmer/in", u"Taxi über 50 km Unternehmer/in"},
    {u"Flug", u"Flug Arbeitnehmer/in", u"Flug Unternehmer/in"},
    {u"Hotel Übernachtung", u"Hotel Übernachtung Arbeitnehmer/in", u"Hotel Übernachtung Unternehmer/in"},
    {u"Hotel Verpflegung", u"Hotel Verpflegung Arbeitnehmer/in", u"Hotel Verpflegung Unternehmer/in"},
    {u"ÖV-Verkehr", u"ÖV-Verkehr Arbeitnehmer/in", u"ÖV-Verkehr Unternehmer/in"},
    {u"Übernachtung effektiv", u"Übernachtung effektiv Arbeitnehmer/in",
     u"Übernachtung effektiv Unternehmer/in"},
    {u"Verpflegung Hotel", u"Verpflegung Hotel Arbeitnehmer/in", u"Verpflegung Hotel Unternehmer/in"},
};

constexpr Belegart austrianTypes[] = {
    {u"Bus/Bahn Inland", u"Bus/Bahn Dienstnehmer/in Inland", u"Bus/Bahn Unternehmer/in Inland"},
    {u"Bus/Bahn Ausland", u"Bus/Bahn Dienstnehmer/in Ausland", u"Bus/Bahn Unternehmer/in Ausland"},
    {u"Taxi Inland", u"Taxi Dienstnehmer/in Inland", u"Taxi Unternehmer/in Inland"},
    {u"Taxi Ausland", u"Taxi Dienstnehmer/in Ausland", u"Taxi Unternehmer/in Ausland"},
    {u"Flug Inland", u"Flug Dienstnehmer/in Inland", u"Flug Unternehmer/in Inland"},
    {u"Flug Ausland", u"Flug Dienstnehmer/in Ausland", u"Flug Unternehmer/in Ausland"},
    {u"Hotel Inland", u"Hotel Dienstnehmer/in Inland", u"Hotel Unternehmer/in Inland"},
    {u"Hotel Ausland", u"Hotel Dienstnehmer/in Ausland", u"Hotel Unternehmer/in Ausland"},
};

std::span<const Belegart> typesOf(Country country)
{
    switch (country) {
    case Country::Switzerland:
        return swissTypes;
    case Country::Germany:
        return std::span(swissTypes).first(7);
    case Country::Austria:
        return austrianTypes;
    default:
        return {};
    }
}

template <size_t Count>
QString nameOf(const char16_t *const (&names)[Count], int number)
{
    return number >= 0 && number < int(Count) ? QString::fromUtf16(names[number]) : QString();
}

} // namespace

QString Kontogruppe::GruppeGetString(int gruppe, Country country)
{
    if (country == Country::None)
        return {};
    return nameOf(
        {u"", rulesOf(country).employee, u"Unternehmer/in", u"Kfz", u"Firma", u"Privat", u"Allgemein"},
        gruppe);
}

static cMenuList groupMenu(Country country, const QList<int> &groups)
{
    cMenuList rows;
    for (const int group : groups)
        rows.AddRow(Kontogruppe::GruppeGetString(group, country), group);
    return rows;
}

cMenuList Kontogruppe::GruppeBelegartGetMenulist(Country country, bool ofJourneys)
{
    return groupMenu(country, ofJourneys ? QList<int>{Kfz, Allgemein}
                                         : QList<int>{Kfz, Allgemein, Arbeitnehmer, Unternehmer});
}

cMenuList Kontogruppe::GruppeZahlungsartGetMenulist(Country country)
{
    return groupMenu(country, {Firma, Privat});
}

QString BelegartGetName(const QString &name, int gruppe, Country country)
{
    if (country == Country::None)
        return {};
    for (const Belegart &type : typesOf(country)) {
        if (sameText(name, type.employee) || sameText(name, type.entrepreneur))
            return QString::fromUtf16(type.shown);
    }
    if (gruppe != Kontogruppe::Arbeitnehmer && gruppe != Kontogruppe::Unternehmer)
        return name;
    return QString(name).remove(u' ' + Kontogruppe::GruppeGetString(gruppe, country), Qt::CaseInsensitive);
}

QString BelegtextGetName(const QString &shown, bool employee, Country country)
{
    for (const Belegart &type : typesOf(country)) {
        if (sameText(shown, type.shown))
            return QString::fromUtf16(employee ? type.employee : type.entrepreneur);
    }
    return rulesOf(country).ownReceipts ? shown : QString();
}

int BelegGetArt(int source, RowId reise)
{
    if (source == cDBEntity::FAHRT && reise == 0)
        return 1;
    return source == cDBEntity::REISE || reise > 0 ? 2 : 0;
}

QString mLookupAndFormat::PauschaleCHGetNameEigenbeleg(int art)
{
    return nameOf({u"", u"", u"", u"", u"Kleinausgaben Eigenbeleg bis max CHF 20",
                   u"Kleinausgaben Eigenbeleg bis max CHF 50", u"Kleinausgaben Eigenbeleg",
                   u"Repräsentationsspesen", u"Sonstige Spesen"},
                  art);
}

QString OEVGetName(int art)
{
    return nameOf({u"", u"Halbtags-Abo (einjährig)", u"Halbtags-Abo (zweijährig)", u"Halbtags-Abo",
                   u"General-Abo 2. Klasse", u"General-Abo 1. Klasse", u"Tageskarte 2. Klasse",
                   u"Tageskarte 1. Klasse", u"9-Uhr-Karte 2. Klasse", u"9-Uhr-Karte 1. Klasse",
                   u"Monatsabonnement", u"Mehrfahrtenkarte", u"Einzelfahrten", u"Einzelfahrten Tram Bus",
                   u"Flug Business Class"},
                  art);
}

bool istFahrkarte(const QString &belegart)
{
    return sameText(belegart, u"ÖV-Verkehr Arbeitnehmer/in") ||
           sameText(belegart, u"ÖV-Verkehr Unternehmer/in");
}

bool istPauschalkonto(const QString &belegart)
{
    bool found = istFahrkarte(belegart);
    for (int art = 4; art <= 8; ++art)
        found = found || sameText(belegart, mLookupAndFormat::PauschaleCHGetNameEigenbeleg(art));
    return found;
}

QString BelegGetName(const QString &belegart, int gruppe, int art, Country country)
{
    if (sameText(belegart, u"Eigenbeleg"))
        return mLookupAndFormat::PauschaleCHGetNameEigenbeleg(art);
    const QString name = BelegartGetName(belegart, gruppe, country);
    return istFahrkarte(belegart) ? name + u' ' + OEVGetName(art) : name;
}
