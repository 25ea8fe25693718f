// The drivers and travellers of a firm.
#pragma once

#include "business/vehicles/fahrer.h"
#include "content/detaillist.h"
#include "content/listpage.h"
#include "forms/formdata.h"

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

// What a form of the drivers prints, for a firm of that country.
FormFields<cFahrer> driverFields(Country country);
