#include "views/trips/filterreise.h"

#include "business/trips/reise.h"

static cMenuList reiseArten()
{
    cMenuList kinds = cReise::ArtGetMenuList();
    kinds.InsertRow(0, u"Alle"_s, u"0"_s);
    return kinds;
}

cFilterReise::cFilterReise(const iQueryContext &context)
    : cFilter(context,
              {{u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Always, editPeriod()},
               {u"MREISE_EXPORTSTATUS"_s, u"Exportstatus"_s, Always,
                editChoice(u"statusExport"_s, 0, cFilterUtils::GetExportstatusAuswahl)},
               {u"MREISE_ART"_s, u"Art"_s, Always, editChoice(u"art"_s, 0, reiseArten)}},
              Textkriterien{{u"MREISE_TITEL"_s, u"Titel"_s, u"titel"_s, OnRequest, u"Reisetitel"_s}} +
                  unterwegsTexte(u"Name Reisende(r)"_s, u"Grund der Reise"_s))
{
}

QString cFilterReise::GetFilterText() const
{
    QStringList parts{cFilter::GetFilterText()};
    if (const int status = number(u"statusExport"_s))
        parts << cFilterUtils::GetExportstatusAuswahl().Name4Tag(QString::number(status));
    if (const int art = number(u"art"_s))
        parts << u"Art: "_s + reiseArten().Name4Tag(QString::number(art));
    return (parts + enteredTexts()).join(u" / "_s);
}
