#include "business/journeys/fahrt.h"
#include "business/vehicles/fahrzeug.h"
#include "core/badge.h"
#include "core/datetime.h"
#include "core/edition.h"

#include <algorithm>

struct JourneyKind {
    cFahrt::Art art;
    QString name, prefix;
    int colour;
    QStringList others; // names of imported journeys
};

static const std::vector<JourneyKind> journeyKinds = {
    {cFahrt::Privat, u"Privat"_s, u"P"_s, 0xCF884C, {u"Privatfahrt"_s, u"Privatreise"_s}},
    {cFahrt::Dienstlich,
     u"Dienstlich"_s,
     u"D"_s,
     0x5FB54A,
     {u"Geschäftlich"_s, u"Dienstfahrt"_s, u"Dienstreise"_s}},
    {cFahrt::Arbeit,
     u"Von/Zur Arbeit"_s,
     u"A"_s,
     0x7067AD,
     {u"Arbeit"_s, u"Fahrt zur Arbeit"_s, u"Wohnung<->Arbeit"_s}},
};

static const JourneyKind &kindOf(int art)
{
    static const JourneyKind none{};
    const auto found = std::ranges::find(journeyKinds, art, &JourneyKind::art);
    return found == journeyKinds.end() ? none : *found;
}

std::optional<int> cFahrt::FahrtArtFind(QStringView text)
{
    const auto names = [&](const JourneyKind &kind) {
        return sameText(kind.name, text) || kind.others.contains(text, Qt::CaseInsensitive);
    };
    const auto found = std::ranges::find_if(journeyKinds, names);
    return found == journeyKinds.end() ? std::nullopt : std::optional<int>(found->art);
}

int cFahrt::FahrtArtGetInteger(QStringView text)
{
    return FahrtArtFind(text).value_or(Dienstlich);
}

QString cFahrt::FahrtArtGetString(int art)
{
    return kindOf(art).name;
}

cMenuList cFahrt::FahrtArtGetMenuList()
{
    cMenuList menu;
    for (const JourneyKind &kind : journeyKinds)
        menu.AddRow(kind.name, kind.art);
    return menu;
}

QString cFahrt::GetPrefixFahrtArt(int art)
{
    return kindOf(art).prefix;
}

QIcon cFahrt::GetIconFahrtArt(int art)
{
    const JourneyKind &kind = kindOf(art);
    return badge(kind.prefix, kind.colour);
}

static QString numberText(int number)
{
    return number == 0 ? QString() : QString::number(number);
}

Details cFahrt::GetDetailInfo() const
{
    const auto vehicle = fahrzeug.find(CreateQuery());
    Details details{
        {u"FahrtID:"_s, numberText(int(fahrt_id))},
        {u"Fahrgestell-Nr.:"_s, vehicle ? vehicle->fahrgestell : QString()},
        {QString::fromUtf16(rulesOf(homeOf(edition())).plate), kennzeichen},
        {u"Fahrzeugtyp:"_s, vehicle ? vehicle->typ : QString()},
        {u"Kostenstelle:"_s, kostenstelle},
        {u"Fahrer(in):"_s, fahrer.find(CreateQuery()) ? fahrerName : QString()},
        {u"Grund der Fahrt:"_s, grundderfahrt},
        {u"Fahrtbeginn:"_s, GetZeitpunktText(datumvon, HasUhrzeiten())},
        {u"Fahrtende:"_s, GetZeitpunktText(datumbis, HasUhrzeiten())},
        {u"Km Stand Abfahrt:"_s, numberText(kmstandabfahrt)},
        {u"Km Stand Ankunft:"_s, numberText(kmstandankunft)},
        {u"Kilometer:"_s, numberText(GetKmGefahren())},
    };
    std::ranges::copy(strecke.GetDetailInfo(), std::back_inserter(details));
    details.push_back({u"Notizen:"_s, inEinerZeile(notizen)});
    details.push_back({u"Reise-Nr:"_s, GetReiseNummer()});
    return details;
}
