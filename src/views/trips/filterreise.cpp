#include "views/trips/filterreise.h"

#include "content/textkriterien.h"

namespace {

const Textkriterien<Reisensuche> &reiseTexte()
{
    using R = Reisensuche;
    constexpr auto always = Criterion::Always, onRequest = Criterion::OnRequest;
    static const Textkriterien<R> texts{{
        {u"MREISE_TITEL"_s, u"Titel"_s, u"titel"_s, onRequest, &R::titel, u"Reisetitel"_s},
        {u"FILTER_FAHRER_NAME"_s, u"Name"_s, u"fahrer"_s, always, &R::fahrer, u"Name Reisende(r)"_s},
        {u"FILTER_STARTORT"_s, u"Startort"_s, u"startort"_s, always, &R::startort, u"Startort"_s},
        {u"FILTER_ZIELORT"_s, u"Zielort"_s, u"zielort"_s, always, &R::zielort, u"Zielort"_s},
        {u"FILTER_GRUND"_s, u"Grund"_s, u"grund"_s, always, &R::grund, u"Grund der Reise"_s},
        {u"FILTER_KOSTENSTELLE"_s, u"Kostenstelle"_s, u"kostenstelle"_s, onRequest, &R::kostenstelle,
         u"Kostenstelle"_s},
        {u"FILTER_NOTIZ"_s, u"Notiz"_s, u"notiz"_s, onRequest, &R::notizen, u"Notiz"_s},
    }};
    return texts;
}

cMenuList reiseArten()
{
    cMenuList kinds = cReise::ArtGetMenuList();
    kinds.InsertRow(0, u"Alle"_s, u"0"_s);
    return kinds;
}

QList<Criterion> reiseKriterien()
{
    QList<Criterion> criteria{
        {u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Criterion::Always, editPeriod()},
        {u"MREISE_EXPORTSTATUS"_s, u"Exportstatus"_s, Criterion::Always,
         editChoice(u"statusExport"_s, 0, cFilterUtils::GetExportstatusAuswahl)},
        {u"MREISE_ART"_s, u"Art"_s, Criterion::Always, editChoice(u"art"_s, 0, reiseArten)},
    };
    reiseTexte().addTo(criteria);
    return criteria;
}

} // namespace

cFilterReise::cFilterReise(const iQueryContext &context) : cFilter(context, reiseKriterien()) {}

Reisensuche cFilterReise::search() const
{
    const DaySpan days = GetPeriod().tage; // of all years only the first day
    Reisensuche search{.von = days.von, .bis = days.bis};
    if (const int status = number(u"statusExport"_s))
        search.status = status == 2 ? cReise::Exportiert : cReise::NichtExportiert;
    if (const int art = number(u"art"_s))
        search.art = art;
    reiseTexte().read(*this, search);
    return search;
}

QString cFilterReise::GetFilterText() const
{
    QStringList parts{cFilter::GetFilterText()};
    if (const int status = number(u"statusExport"_s))
        parts << cFilterUtils::GetExportstatusAuswahl().Name4Tag(QString::number(status));
    if (const int art = number(u"art"_s))
        parts << u"Art: "_s + reiseArten().Name4Tag(QString::number(art));
    reiseTexte().describe(*this, parts);
    return parts.join(u" / "_s);
}
