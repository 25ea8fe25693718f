// The trips of a firm, with what belongs to the selected one below them.
#pragma once

#include "content/listpage.h"
#include "views/trips/filterreise.h"
#include "views/trips/reisehistorie.h"

struct Reisedruck;

class wReiseVerwaltung : public LongListPage<ListRow<cReise>> {
public:
    explicit wReiseVerwaltung(const PageCall &call);

    cFilterBase *GetFilter() override { return &filter; }

    cFilterReise filter;
    cReiseHistorie RH1;

protected:
    void showDetails() override;
    std::unique_ptr<SelectionSum> newSum() override;
    Question deleteQuestion(int count) const override;
    QDate dayOf(const ListRow<cReise> &trip) const override { return trip.datumvon.date(); }
    bool isClosed(RowId id) const override
    {
        return rows().at(rows().rowOf(id)).status == cReise::Exportiert;
    }

private:
    void addCommands();
    void BatchChange();
    void MarkAsExported(bool exported);
    void ReisevorlageNeu();
    void ShowRoute();
    void Print(const Reisedruck &print);
};
