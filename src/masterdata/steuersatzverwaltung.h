// The tax rates of a firm.
#pragma once

#include "content/listpage.h"
#include "records/steuersatz.h"

class wSteuersatzVerwaltung : public ListPage<cSteuerSatz> {
public:
    explicit wSteuersatzVerwaltung(const iQueryContext &context);
};
