// What the list of vehicles can be filtered by.
#pragma once

#include "business/vehicles/fahrzeug.h"
#include "content/filter.h"

class cFilterFahrzeug : public cFilter {
public:
    explicit cFilterFahrzeug(const iQueryContext &context);

    QString GetFilterText() const override;
};
