// The vehicles of a firm. Several can be changed at once; with one its journeys and trips are deleted.
#pragma once

#include "content/detaillist.h"
#include "content/listpage.h"
#include "views/vehicles/filterfahrzeug.h"

using FahrzeugZeile = ListRow<cFahrzeug>;

class wFahrzeugVerwaltung : public ListPage<FahrzeugZeile> {
public:
    explicit wFahrzeugVerwaltung(const PageCall &call);
    cFilterBase *GetFilter() override { return &filter; }

    cFilterFahrzeug filter;
    DetailList LBDetail;

protected:
    void beforeDelete(std::vector<RowId> &ids) override;
    void showDetails() override;

private:
    static std::vector<ListColumn<FahrzeugZeile>> describeColumns();
    void BatchChange();
    void print();
};
