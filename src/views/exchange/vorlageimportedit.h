// The firm takes over master data of another one, or of those that come with the program, area by area.
#pragma once

#include "business/exchange/takeover.h"
#include "content/contentview.h"
#include "content/vorlagequellen.h"
#include "ui/splitter.h"
#include "views/exchange/exchangesteps.h"

class cVorlageImportEdit : public cContentViewContainer, public ExchangeSteps {
public:
    explicit cVorlageImportEdit(const PageCall &call);
    void ContentInit() override;

    struct Bereich {
        Stammdaten area;
        qint64 count = 0; // of the source
        bool isChosen = false, isUpdated = false;

        bool offersUpdate() const { return isChosen && count > 0; }
    };
    cVorlageQuellen Quellen;
    RecordRows<Bereich> bereiche;
    bListbox LBBereich{bereiche};
    cSplitter SP1;
    bCheckBox CBPassende{u"Nur zum aktuellen Firmenland passende Quellen anzeigen"_s, true};

protected:
    bool offers(ControlEigenschaft command) const override { return command == cmd_update && step() == 0; }
    bool SelectCommand(ControlEigenschaft command, const QVariant &parameter) override;
    void updateContent() override;

private:
    void loadSources();
    void LoadListRange();
    void ticked(int row, int column);
    bool keyPressed(const Key &key);
    void EnableToolButtons();
    void DoImport();

    QString m_land; // of the firm, which the sources fit
};
