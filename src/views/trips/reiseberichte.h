// The reports on a trip as tables: one row for each of them says what it is called and how it is filled.
#pragma once

#include "business/trips/abrechnung.h"
#include "core/detail.h"
#include "ui/listrows.h"

struct Bericht {
    std::vector<cListboxColumn> columns;
    std::vector<std::vector<Cell>> rows;
    std::vector<QDate> days = {}; // of the rows, where those of one day belong together
};

struct Berichtsart {
    const char16_t *caption;
    bool (*exists)(const Reisekostenabrechnung &result);
    Bericht (*table)(const cReise &trip, const Reisekostenabrechnung &result);
};
extern const std::array<Berichtsart, 5> berichtsarten; // their places are stored as the user's choice

Details GetDetailReisender(const cReise &trip);
Details GetDetailFahrzeug(const cReise &trip);
