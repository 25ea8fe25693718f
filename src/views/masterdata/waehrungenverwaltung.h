// The currencies of a firm with their rates, which can all be brought up to date at once.
#pragma once

#include "business/firm/waehrung.h"
#include "content/listpage.h"

class wWaehrungenVerwaltung : public ListPage<cWaehrung> {
public:
    explicit wWaehrungenVerwaltung(const PageCall &call);

protected:
    std::vector<cWaehrung> records(ErrorList &errors) override;
    Question deleteQuestion(int count) const override;
    void beforeDelete(std::vector<RowId> &ids) override;

private:
    void updateRates();

    RowId m_standard = 0;
};
