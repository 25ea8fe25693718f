#include "views/journeys/filterfahrt.h"

#include "business/vehicles/fahrzeug.h"
#include "content/textkriterien.h"

namespace {

const Textkriterien<Fahrtensuche> &fahrtTexte()
{
    using F = Fahrtensuche;
    constexpr auto always = Criterion::Always, onRequest = Criterion::OnRequest;
    static const Textkriterien<F> texts{{
        {u"FILTER_FAHRER_NAME"_s, u"Name"_s, u"fahrer"_s, always, &F::fahrer, u"Fahrername"_s},
        {u"FILTER_STARTORT"_s, u"Startort"_s, u"startort"_s, always, &F::startort, u"Startort"_s},
        {u"FILTER_ZIELORT"_s, u"Zielort"_s, u"zielort"_s, always, &F::zielort, u"Zielort"_s},
        {u"FILTER_GRUND"_s, u"Grund"_s, u"grund"_s, always, &F::grund, u"Grund der Fahrt"_s},
        {u"FILTER_KOSTENSTELLE"_s, u"Kostenstelle"_s, u"kostenstelle"_s, onRequest, &F::kostenstelle,
         u"Kostenstelle"_s},
        {u"FILTER_NOTIZ"_s, u"Notiz"_s, u"notiz"_s, onRequest, &F::notizen, u"Notiz"_s},
    }};
    return texts;
}

// Stored filters number the kinds in this order.
constexpr cFahrt::Art fahrtArten[] = {cFahrt::Dienstlich, cFahrt::Privat, cFahrt::Arbeit};

cMenuList artAuswahl()
{
    cMenuList kinds{{u"Alle"_s, u"0"_s}};
    for (const cFahrt::Art art : fahrtArten)
        kinds.AddRow(cFahrt::FahrtArtGetString(art), kinds.size());
    return kinds;
}

QList<Criterion> fahrtKriterien()
{
    QList<Criterion> criteria{
        {u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Criterion::Always, editPeriod()},
        {u"MFAHRT_DRUCKSTATUS"_s, u"Status"_s, Criterion::Always,
         editChoice(u"statusDruck"_s, 0, cFilterUtils::GetDruckstatusAuswahl)},
        {u"MFAHRT_ART"_s, u"Art"_s, Criterion::Always, editChoice(u"art"_s, 0, artAuswahl)},
        {u"MFAHRT_ANZEIGE"_s, u"Anzeigeoptionen"_s, Criterion::Always,
         editSwitches({{u"historischAnzeigen"_s, u"Historische anzeigen"_s},
                       {u"protokoll"_s, u"Protokoll anzeigen"_s},
                       {u"chronologisch"_s, u"Chronologisch sortiert"_s, true}})},
    };
    fahrtTexte().addTo(criteria);
    return criteria;
}

} // namespace

cFilterFahrt::cFilterFahrt(const iQueryContext &context) : cFilter(context, fahrtKriterien()) {}

Fahrtensuche cFilterFahrt::search() const
{
    const DaySpan days = GetPeriod().tage; // of all years only the first day
    Fahrtensuche search{.fahrzeuge = fahrzeuge, .von = days.von, .bis = days.bis};
    search.ohneHistorische = !historischAnzeigen();
    if (const int status = number(u"statusDruck"_s))
        search.gedruckt = status == 2;
    if (const int art = number(u"art"_s); art > 0 && art <= int(std::size(fahrtArten)))
        search.arten = {fahrtArten[art - 1]};
    fahrtTexte().read(*this, search);
    return search;
}

QString cFilterFahrt::fahrzeugText() const
{
    if (fahrzeuge.size() != 1)
        return u"Fahrzeug: <div>"_s;
    ErrorList errors;
    const auto vehicle = cFahrzeug::GetObject(CreateQueryContext(), errors, fahrzeuge.first());
    if (!vehicle)
        return {};
    if (vehicle->typ.isEmpty() || vehicle->kennzeichen.isEmpty())
        return u"Fahrzeug: "_s + vehicle->typ + vehicle->kennzeichen;
    return u"Fahrzeug: %1 (%2)"_s.arg(vehicle->typ, vehicle->kennzeichen);
}

QString cFilterFahrt::GetFilterText() const
{
    QStringList parts{fahrzeugText()};
    if (const int art = number(u"art"_s))
        parts << u"Art: "_s + artAuswahl().Name4Tag(QString::number(art));
    if (const int status = number(u"statusDruck"_s))
        parts << (status == 2 ? u"nur gedruckte"_s : u"nur nicht gedruckte"_s);
    if (historischAnzeigen())
        parts << u"Historische anzeigen"_s;
    parts << cFilter::GetFilterText();
    fahrtTexte().describe(*this, parts);
    parts.removeAll(QString());
    return parts.join(u" / "_s);
}
