#include "content/filter.h"

#include "business/firm/currentfirm.h"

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

cMenuList cFilterUtils::GetDruckstatusAuswahl()
{
    return {{u"Alle"_s, u"0"_s}, {u"nur ungedruckte"_s, u"1"_s}, {u"nur gedruckte"_s, u"2"_s}};
}

cMenuList cFilterUtils::GetExportstatusAuswahl()
{
    return {{u"Alle"_s, u"0"_s}, {u"nur nicht exportierte"_s, u"1"_s}, {u"nur exportierte"_s, u"2"_s}};
}
