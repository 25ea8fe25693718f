/*
 * Turns what the user entered into a search for flat rates and into a text that describes it. The
 * country counts only while art is Ausland; suche() and GetFilterText() both ask ausland() for
 * this, so the search and its description agree.
 */
#include "views/masterdata/filterpauschale.h"

#include "business/masterdata/land.h"

static const QString auslandTag = u"MPAUSCHALE_AUSLAND"_s;

cFilterPauschale::cFilterPauschale(const iQueryContext &context)
    : cFilter(
          context, {},
          {{u"MPAUSCHALE_NAME"_s, u"Name"_s, u"name"_s, Always, u"Name"_s},
           {u"MPAUSCHALE_BESCHREIBUNG"_s, u"Beschreibung"_s, u"beschreibung"_s, Always, u"Beschreibung"_s}})
{
    add({{auslandTag, u"Ausland"_s, Always, editAusland(u"auslandID"_s, context)}});
}

Pauschalensuche cFilterPauschale::suche() const
{
    // The field may still hold a country while another kind is chosen. It is then searched as 0,
    // for all countries, and so is a country whose name isn't found.
    return {.art = art,
            .ausland = ausland().isEmpty() ? 0 : number(u"auslandID"_s),
            .name = text(u"name"_s),
            .beschreibung = text(u"beschreibung"_s),
            .text = text(u"subSearch"_s)};
}

QString cFilterPauschale::ausland() const
{
    const RowId country = number(u"auslandID"_s); // "Alle" is 0
    ErrorList errors;                             // the list tells of them
    return country != 0 && isEditable(auslandTag)
               ? cLand::GetNameViaLandID(CreateQueryContext(), errors, country)
               : QString();
}

bool cFilterPauschale::isEditable(const QString &tag) const
{
    // Every other field follows the base class alone. The result depends on art, so it can change
    // without any entry in the filter.
    return cFilter::isEditable(tag) && (tag != auslandTag || art == cPauschale::Ausland);
}

QString cFilterPauschale::GetFilterText() const
{
    QStringList parts;
    if (const QString country = ausland(); !country.isEmpty())
        parts << u"Ausland: "_s + country;
    return (parts + enteredTexts()).join(u" / "_s);
}
