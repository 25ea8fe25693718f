// The filter of a page: a table of what its users can filter by; see docs/architecture.md.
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
