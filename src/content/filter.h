// The filter of a page: a table of what its users can filter by. The editors in the palette and in the head
// of the window, the stored values and their resetting follow from it:
//
//     cFilterReise::cFilterReise(const iQueryContext &context)
//         : cFilter(context, {{u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Always, editPeriod()},
//                             {u"MREISE_TITEL"_s, u"Titel"_s, OnRequest, editText(u"titel"_s)}})
//
// Criteria that are shown Always can't be removed; those OnRequest the user adds himself. The headers below
// and this one declare the editors: edit…(). The page answers with its filter in GetFilter(), and reads
// filter.GetPeriod().tage and filter.text(u"titel"_s) when it loads its list.
#pragma once

#include "content/fseglist.h"
#include "content/fsegvalues.h"
#include "content/fsegzeitraum.h"

class cFilter : public cFilterBase {
public:
    cFilter(const iQueryContext &context, const QList<Criterion> &criteria);

    cWirtschaftsJahre GetWirtschaftsJahre() const override; // of the firm
    QString GetFilterText() const override;                 // its period, for pages to go on from
};

// With what the firm has when the editor is made.
Criterion::Editor editKostenstellen(const QString &value, const iQueryContext &context);
Criterion::Editor editZahlungsarten(const QString &value, const iQueryContext &context); // the available ones
Criterion::Editor editAusland(const QString &value, const iQueryContext &context);       // "Alle" or a number

namespace cFilterUtils {
cMenuList GetDruckstatusAuswahl();
cMenuList GetExportstatusAuswahl();
} // namespace cFilterUtils
