// Which receipts a list shows.
#pragma once

#include "business/receipts/beleg.h"
#include "content/filter.h"

class cFilterBeleg : public cFilter {
public:
    explicit cFilterBeleg(const iQueryContext &context);

    QString GetFilterText() const override;
};
