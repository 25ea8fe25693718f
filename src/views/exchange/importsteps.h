// The steps of an import, once its definition is known: the user looks through the rows, they are saved, and
// the log tells what became of them. What was refused can be corrected and imported again.
#pragma once

#include "content/contentview.h"
#include "views/exchange/exchangesteps.h"
#include "views/exchange/textimporthandler.h"

class ImportSteps : public ExchangeSteps {
public:
    cTextImportHandler Handler;

protected:
    ImportSteps() : ExchangeSteps(u"Importieren"_s) {}
    Item importStepsItem(std::vector<Choices> before = {});

    bool isReview() const { return step() == PPNav.count() - 3; }
    bool showRows(const cContentViewContainer &page, RowId definition); // false: the user has been told why
    void showReview();
    void importRows(const cContentViewContainer &page);
    static bool confirmDiscard();
};
