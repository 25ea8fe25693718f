#include "business/trips/reisetexte.h"

#include "business/firm/currentfirm.h"
#include "business/trips/tagesregeln.h"
#include "business/vehicles/fahrer.h"
#include "core/badge.h"
#include "core/datetime.h"
#include "core/joinparts.h"
#include "rules/reisefahrzeuge.h"

QString cReise::FahrzeugArtGetString(int fahrzeugart, Country country)
{
    const std::span<const Reisefahrzeug> kinds = reisefahrzeuge(country);
    return fahrzeugart >= 0 && fahrzeugart < int(kinds.size()) ? QString::fromUtf16(kinds[fahrzeugart].name)
                                                               : QString();
}

QString mLookupAndFormat::LookupAbwesenheitName(int abwesenheit, QDate day, Country country)
{
    if (!rulesOf(country).mealsByAbsence)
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

cMenuList mLookupAndFormat::AbwesenheitGetMenulist(QDate von, QDate bis, Country country)
{
    if (!rulesOf(country).mealsByAbsence)
        return {};
    const QDate reform(2014, 1, 1);
    if (von >= reform)
        return {{u"bis 8h"_s, u"0"_s}, {u"8-24h"_s, u"2"_s}, {u"ab 24h"_s, u"4"_s}};
    if (bis >= reform)
        return {{u"bis 8h"_s, u"0"_s}, {u"ab 8h"_s, u"2"_s}, {u"ab 14h"_s, u"3"_s}, {u"ab 24h"_s, u"4"_s}};
    return {{u"bis 8h"_s, u"0"_s}, {u"8-14h"_s, u"2"_s}, {u"14-24h"_s, u"3"_s}, {u"ab 24h"_s, u"4"_s}};
}

QString mLookupAndFormat::ReiseUebernachtungArtString(int art)
{
    const QString names[] = {u"Pauschal"_s, u"Einzelbeleg"_s, u"Kombiniert"_s};
    return art >= 0 && art < int(std::size(names)) ? names[art] : u"keine"_s;
}

namespace {

struct Reiseart {
    const char16_t *menu, *name, *prefix;
    int colour;
};
constexpr Reiseart tripKinds[] = {{u"Inland", u"Inlandreise", u"I", 0x70BE5D},
                                  {u"Ausland", u"Auslandreise", u"A", 0x7067AD},
                                  {u"Nur Belege", u"Reisebelege", u"B", 0xCF884C}};

const Reiseart *kindOf(int art)
{
    return art >= cReise::Inland && art <= cReise::NurBelege ? &tripKinds[art - 1] : nullptr;
}

} // namespace

cMenuList cReise::ArtGetMenuList()
{
    cMenuList menu;
    for (const Reiseart &kind : tripKinds)
        menu.AddRow(QString::fromUtf16(kind.menu), menu.size() + 1);
    return menu;
}

QString cReise::ArtGetString(int art)
{
    const Reiseart *kind = kindOf(art);
    return kind ? QString::fromUtf16(kind->name) : u"keine"_s;
}

QString cReise::GetPrefixReiseArt(int art)
{
    const Reiseart *kind = kindOf(art);
    return kind ? QString::fromUtf16(kind->prefix) : QString();
}

QIcon cReise::GetIconReiseArt(int art)
{
    const Reiseart *kind = kindOf(art);
    return kind ? badge(QString::fromUtf16(kind->prefix), kind->colour) : QIcon();
}

// A company car is chosen as such, by the vehicle.
cMenuList cReise::FahrzeugArtGetMenuList(Country country)
{
    cMenuList menu;
    menu.AddRow(u"keine Fahrzeugart"_s, KeinFahrzeug);
    for (int art = Personenwagen; art <= Taxi; ++art) {
        const QString name = FahrzeugArtGetString(art, country);
        if (art != Firmenwagen && !name.isEmpty())
            menu.AddRow(name, art);
    }
    return menu;
}

bool cReise::HasUhrzeiten() const
{
    return datumvon.isValid() && datumbis.isValid() &&
           (datumvon.time() != QTime(0, 0) || datumbis.time() != QTime(0, 0));
}

Details cReise::GetDetailInfo() const
{
    const Reiseart *kind = kindOf(art);
    Details details{
        {u"Reisetitel:"_s, vorlagetext},
        {u"ReiseNr:"_s, reiseNr.isEmpty() ? u" "_s : reiseNr}, // that a draft has none is worth a line
        {u"Kostenstelle:"_s, kostenstelle},
        {u"Reisende(r):"_s, fahrer.find(CreateQuery()) ? fahrerName : QString()},
        {u"Reiseart:"_s, kind ? QString::fromUtf16(kind->menu) : u"unbekannt"_s},
        {u"Übernachtung:"_s, mLookupAndFormat::ReiseUebernachtungArtString(modusUEKosten)},
        {u"Grund der Reise:"_s, grundderreise},
        {u"Reisebeginn:"_s, GetZeitpunktText(datumvon, HasUhrzeiten())},
        {u"Reiseende:"_s, GetZeitpunktText(datumbis, HasUhrzeiten())},
    };
    for (const auto &[caption, border] : {std::pair{u"Grenzübertritt Hin:"_s, &cTagespauschale::grenzeHin},
                                          {u"Grenzübertritt Zurück:"_s, &cTagespauschale::grenzeZurueck}}) {
        if (const QString moment = GetGrenzeText(*this, border); !moment.isEmpty())
            details.push_back({caption, moment + u" Uhr"_s});
    }
    std::ranges::copy(strecke.GetDetailInfo(), std::back_inserter(details));
    details.push_back({u"Reisefahrzeug:"_s, kennzeichen});
    details.push_back({u"Notizen:"_s, inEinerZeile(notizen)});
    return details;
}

QString GetZwischenzieleText(const QList<cZwischenziel> &stops)
{
    QStringList lines;
    for (const cZwischenziel &stop : stops) {
        const QString address = joinParts({stop.plz, stop.ort, stop.strasse});
        const bool hasBoth = !address.isEmpty() && !stop.notiz.isEmpty();
        lines << (hasBoth ? u"%1 (%2)"_s.arg(address, stop.notiz) : address + stop.notiz);
    }
    return lines.join(u'\r');
}

QString MomentText(const QDateTime &moment)
{
    return moment.isValid() ? mDateTime::MidDate(moment.date()) + u' ' + mDateTime::TimeText(moment.time())
                            : QString();
}

QString GetGrenzeText(const cReise &trip, QDateTime cTagespauschale::*border)
{
    const bool isAsked =
        trip.art == cReise::Ausland && rulesOf(rules(trip.CreateQuery()).land).hoursFromBorder;
    return isAsked ? MomentText(GetGrenzuebertritt(trip, border)) : QString();
}

QString GetReiseTitel(const cReise &trip)
{
    const bool hasNumber = !trip.reiseNr.isEmpty();
    QString title = hasNumber ? u"ReiseNr. "_s + trip.reiseNr : u"Reise"_s;
    if (!trip.grundderreise.isEmpty())
        title += (hasNumber ? u", "_s : u" "_s) + trip.grundderreise;
    if (trip.entwurf)
        title += u" (Entwurf)"_s;
    title += u", Reisezeitraum: "_s + MomentText(trip.datumvon) + u" - "_s + MomentText(trip.datumbis);
    if (const auto traveller = trip.fahrer.find(trip.CreateQuery()))
        title += u", Reisende(r): "_s + traveller->GetFahrerName();
    return title;
}

QString GetReiseKurztitel(const cReise &trip)
{
    return trip.reiseNr.isEmpty() ? u"Reise "_s + trip.grundderreise : u"ReiseNr. "_s + trip.reiseNr;
}
