// The cost centres of a firm.
#pragma once

#include "business/masterdata/kostenstelle.h"
#include "content/listpage.h"

class wKostenstellenVerwaltung : public ListPage<cKostenstelle> {
public:
    explicit wKostenstellenVerwaltung(const PageCall &call);
};
