// The tax rates of a firm.
#pragma once

#include "business/masterdata/steuersatz.h"
#include "content/listpage.h"

class wSteuersatzVerwaltung : public ListPage<cSteuerSatz> {
public:
    explicit wSteuersatzVerwaltung(const PageCall &call);
};
