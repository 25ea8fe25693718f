// Which journeys the logbook shows.
#pragma once

#include "business/journeys/fahrt.h"
#include "content/filter.h"

class cFilterFahrt : public cFilter {
public:
    explicit cFilterFahrt(const iQueryContext &context);

    QList<RowId> fahrzeuge; // chosen beside the list, by their numbers; none: all

    bool historischAnzeigen() const { return flag(u"historischAnzeigen"_s); }
    bool protokoll() const { return flag(u"protokoll"_s); }
    bool chronologisch() const { return flag(u"chronologisch"_s); }

    Dictionary current() const override;
    QString GetFilterText() const override;

private:
    QString fahrzeugText() const;
};
