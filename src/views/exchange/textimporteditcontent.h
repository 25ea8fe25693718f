// Imports a text file by one definition, which cmd_showRecord names. It covers the page that opens it.
#pragma once

#include "views/exchange/importsteps.h"

class cTextImportEditContent : public cContentViewContainer, public ImportSteps {
public:
    explicit cTextImportEditContent(const PageCall &call);
    void ContentInit() override;
    void actionMenu(QMenu &menu) override { Handler.fillMenu(menu); }
    QString GetHeadText() const override { return NameKlasse(Content::ImportText); }
    QString GetStatusText() const override { return isReview() ? Handler.GetStatusText() : QString(); }
    bool mayClose() override { return !Handler.hasEntries() || confirmDiscard(); }

protected:
    bool offers(ControlEigenschaft command) const override;
    bool SelectCommand(ControlEigenschaft command, const QVariant &parameter) override;

private:
    bool isBuchungOffen() const { return Handler.SelectImportCount() > 0; }
    void EnableToolButtons();
    void Forward();
    void Backward();
    void close();
};
