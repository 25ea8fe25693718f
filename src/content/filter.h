// The filter of a page: a table of what its users can filter by.
//
//     cFilterFahrzeug::cFilterFahrzeug(const iQueryContext &context)
//         : cFilter(context, {{u"MFAHRZEUG_KENNZEICHEN"_s, u"Kennzeichen"_s, Always,
//         editText(u"kennzeichen"_s)},
//                             {u"FILTER_NOTIZ"_s, u"Notiz"_s, OnRequest, editText(u"notiz"_s)}})
//
// The page asks for text(u"kennzeichen"_s) and, with editPeriod(), for GetPeriod().tage.
#pragma once

#include "content/fsegvalues.h"
#include "content/fsegzeitraum.h"

class cFilter : public cFilterBase {
public:
    cFilter(const iQueryContext &context, const QList<Criterion> &criteria);

    cWirtschaftsJahre GetWirtschaftsJahre() const override; // of the firm
    QString GetFilterText() const override;                 // its period, for pages to go on from
};

namespace cFilterUtils {
cMenuList GetDruckstatusAuswahl();
cMenuList GetExportstatusAuswahl();
} // namespace cFilterUtils
