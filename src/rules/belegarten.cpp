#include "rules/belegarten.h"

#include "persistence/entity.h"
#include "rules/countryset.h"
#include "rules/pauschalarten.h"

#include <algorithm>

namespace {

struct Belegart {
    int countries;
    const char16_t *shown;
    bool isForTravellers; // and exists for each of their kinds
    Belegangabe angabe = Belegangabe::Keine;
};

using A = Belegangabe;
constexpr bool forAll = false, forTravellers = true;

constexpr Belegart receiptTypes[] = {
    {CH | DE, u"Bus/Bahn bis 50 km", forTravellers, A::BahnCard},
    {CH | DE, u"Bus/Bahn über 50 km", forTravellers, A::BahnCard},
    {CH | DE, u"Taxi bis 50 km", forTravellers},
    {CH | DE, u"Taxi über 50 km", forTravellers},
    {CH | DE, u"Flug", forTravellers},
    {DE, u"Hotel Übernachtung", forTravellers, A::Hotel},
    {DE, u"Hotel Verpflegung", forTravellers, A::HotelVerpflegung},
    {CH, u"Hotel Übernachtung", forTravellers},
    {CH, u"Hotel Verpflegung", forTravellers},
    {CH, u"ÖV-Verkehr", forTravellers, A::OEVArt},
    {CH, u"Übernachtung effektiv", forTravellers, A::Hotel},
    {CH, u"Verpflegung Hotel", forTravellers, A::HotelVerpflegung},
    {CH, u"Eigenbeleg", forAll, A::EigenbelegArt},

    {AT, u"Bus/Bahn Inland", forTravellers},
    {AT, u"Bus/Bahn Ausland", forTravellers},
    {AT, u"Taxi Inland", forTravellers},
    {AT, u"Taxi Ausland", forTravellers},
    {AT, u"Flug Inland", forTravellers},
    {AT, u"Flug Ausland", forTravellers},
    {AT, u"Hotel Inland", forTravellers, A::Hotel},
    {AT, u"Hotel Ausland", forTravellers, A::Hotel},

    {CH | DE | AT, u"Tanken", forAll, A::Tankmenge},
    {CH | DE | AT, u"Bewirtungskosten", forAll, A::BewPersonen},
    {CH | DE | AT, u"Bewirtungskosten Kunden", forAll, A::BewPersonen},
};

const Belegart *typeOf(QStringView shown, Country country)
{
    const auto type = std::ranges::find_if(receiptTypes, [&](const Belegart &candidate) {
        return hasRule(candidate.countries, country) && sameText(shown, candidate.shown);
    });
    return type == std::end(receiptTypes) ? nullptr : type;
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

// A type for travellers loses the word for either kind of them, others only that of their account's group.
QString BelegartGetName(const QString &name, int gruppe, Country country)
{
    if (country == Country::None)
        return {};
    const auto without = [&](int traveller) {
        return QString(name).remove(u' ' + Kontogruppe::GruppeGetString(traveller, country),
                                    Qt::CaseInsensitive);
    };
    constexpr int travellers[] = {Kontogruppe::Arbeitnehmer, Kontogruppe::Unternehmer};
    for (const int traveller : travellers) {
        const QString shown = without(traveller);
        const Belegart *type = shown.size() < name.size() ? typeOf(shown, country) : nullptr;
        if (type && type->isForTravellers)
            return QString::fromUtf16(type->shown);
    }
    return std::ranges::count(travellers, gruppe) > 0 ? without(gruppe) : name;
}

QString BelegtextGetName(const QString &shown, bool employee, Country country)
{
    const Belegart *type = typeOf(shown, country);
    if (!type || !type->isForTravellers)
        return rulesOf(country).ownReceipts ? shown : QString();
    const QString traveller = Kontogruppe::GruppeGetString(
        employee ? Kontogruppe::Arbeitnehmer : Kontogruppe::Unternehmer, country);
    QString name = QString::fromUtf16(type->shown);
    // In Austria the last word says whether it was at home or abroad.
    const qsizetype place = country == Country::Austria ? name.lastIndexOf(u' ') : name.size();
    return name.insert(place, u' ' + traveller);
}

Belegangabe GetBelegangabe(QStringView shown, Country country)
{
    const Belegart *type = typeOf(shown, country);
    return type ? type->angabe : Belegangabe::Keine;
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

bool istPauschalkonto(const QString &belegart)
{
    const QString shown = BelegartGetName(belegart, Kontogruppe::Keine, Country::Switzerland);
    bool found = GetBelegangabe(shown, Country::Switzerland) == Belegangabe::OEVArt;
    for (int art = 4; art <= 8; ++art)
        found = found || sameText(belegart, mLookupAndFormat::PauschaleCHGetNameEigenbeleg(art));
    return found;
}

QString Pauschalbeleg::name() const
{
    return art == Pauschalart::Verkehr ? OEVGetName(typ)
                                       : mLookupAndFormat::PauschaleCHGetNameEigenbeleg(typ);
}

std::optional<Pauschalbeleg> GetPauschalbeleg(QStringView shown, int art, Country country)
{
    const Belegangabe angabe = GetBelegangabe(shown, country);
    if (angabe != Belegangabe::OEVArt && angabe != Belegangabe::EigenbelegArt)
        return {};
    const Pauschalbeleg kind{angabe == Belegangabe::OEVArt ? Pauschalart::Verkehr : Pauschalart::Sachbezug,
                             art};
    return kind.name().isEmpty() ? std::nullopt : std::optional(kind);
}
