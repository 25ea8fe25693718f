// The drivers and travellers of a firm.
#pragma once

#include "business/vehicles/fahrer.h"
#include "content/detaillist.h"
#include "content/listpage.h"

class wFahrerVerwaltung : public ListPage<cFahrer> {
public:
    explicit wFahrerVerwaltung(const PageCall &call);

    DetailList LBDetail;

protected:
    Question deleteQuestion(int count) const override;
    void showDetails() override;

private:
    void print();
};
