// Which trips a list shows.
#pragma once

#include "business/trips/reise.h"
#include "content/filter.h"

class cFilterReise : public cFilter {
public:
    explicit cFilterReise(const iQueryContext &context);

    QString GetFilterText() const override;
};
