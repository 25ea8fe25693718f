// Imports text files by a definition that the user chooses.
#pragma once

#include "business/exchange/import.h"
#include "views/exchange/definitionpage.h"
#include "views/exchange/importsteps.h"

class cTextImportEdit : public DefinitionPage<cImport, ImportSteps> {
public:
    explicit cTextImportEdit(const PageCall &call);
    void actionMenu(QMenu &menu) override;
    QString GetStatusText() const override;
    bool mayClose() override { return !Handler.hasEntries() || confirmDiscard(); }

protected:
    Item framed(QWidget &list) override;
    bool offers(ControlEigenschaft command) const override;
    void EnableToolButtons() override;

private:
    void Forward();
    void Backward();
    void openAlone();
};
