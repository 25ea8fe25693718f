#include "content/filter.h"

#include "business/firm/currentfirm.h"
#include "business/masterdata/konto.h"
#include "business/masterdata/kostenstelle.h"
#include "business/masterdata/land.h"

cFilter::cFilter(const iQueryContext &context, const QList<Criterion> &criteria) : cFilterBase(context)
{
    add(criteria);
    ResetFilter();
}

cWirtschaftsJahre cFilter::GetWirtschaftsJahre() const
{
    return iCurrentFirm(CreateQueryContext()).GetWirtschaftsJahre();
}

QString cFilter::GetFilterText() const
{
    return criterion(u"FILTER_ZEITRAUM_1"_s) ? u"Zeitraum: "_s + GetPeriod().text() : QString();
}

// A query that fails leaves nothing to choose from. The page tells of it when it loads its own list.
Criterion::Editor editKostenstellen(const QString &value, const iQueryContext &context)
{
    return editNames(value, [context] {
        ErrorList errors;
        std::vector<FilterName> names;
        for (const cKostenstelle &one : list<cKostenstelle>(context, errors, {.order = u"Name"_s}))
            names.push_back({one.name, one.beschreibung});
        return names;
    });
}

Criterion::Editor editZahlungsarten(const QString &value, const iQueryContext &context)
{
    const auto names = [context] {
        ErrorList errors;
        std::vector<FilterName> names;
        for (const cKonto &one : cKonto::ZahlungsArtGetList(context, errors))
            names.push_back({one.bezeichnung, {}, one.art});
        return names;
    };
    return editNames(value, names, {{u"Firma"_s, cKonto::Firma}, {u"Privat"_s, cKonto::Privat}});
}

Criterion::Editor editAusland(const QString &value, const iQueryContext &context)
{
    return editChoice(value, u"Alle"_s, [context] {
        ErrorList errors;
        cMenuList countries = cLand::GetMenuList(context, errors);
        countries.InsertRow(0, u"Alle"_s, u"Alle"_s);
        return countries;
    });
}

cMenuList cFilterUtils::GetDruckstatusAuswahl()
{
    return {{u"Alle"_s, u"0"_s}, {u"nur ungedruckte"_s, u"1"_s}, {u"nur gedruckte"_s, u"2"_s}};
}

cMenuList cFilterUtils::GetExportstatusAuswahl()
{
    return {{u"Alle"_s, u"0"_s}, {u"nur nicht exportierte"_s, u"1"_s}, {u"nur exportierte"_s, u"2"_s}};
}
