// The cost centres of a firm.
#pragma once

#include "content/listpage.h"
#include "records/kostenstelle.h"

class wKostenstellenVerwaltung : public ListPage<cKostenstelle> {
public:
    explicit wKostenstellenVerwaltung(const iQueryContext &context);
};
