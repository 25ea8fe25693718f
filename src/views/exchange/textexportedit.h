// Exports records of the firm into text files: which ones, and by which definition.
#pragma once

#include "business/exchange/textexport.h"
#include "content/popupreisestatus.h"
#include "content/zeitraum.h"
#include "views/exchange/definitionpage.h"

class cTextExportEdit : public DefinitionPage<cExport, ExchangeSteps> {
public:
    explicit cTextExportEdit(const PageCall &call);
    void ContentInit() override;

    bPopupMenu PMBereich;
    bPagePanel PPSelect; // what can be chosen of that kind of records
    cZeitraum CCAuswahlZeitraum;
    cPopupReiseStatus PMStatus;
    bPopupMenu PMFahrzeug, PMPauschalArt, PMArt;
    bCheckBox CBFahrzeugHistorisch{u"Historische Fahrzeuge nicht exportieren"_s, true};

protected:
    Item framed(QWidget &list) override;
    void ChangeViewStatus() override;
    void EnableToolButtons() override;

private:
    struct Auswahl {
        int page = 0; // of PPSelect
        std::function<Dictionary(ErrorList &errors)> search = [](ErrorList &) { return Dictionary(); };
    };

    void placeSelections();
    void fillSelections();
    void areaChosen();
    void showArea();
    void Forward();
    void mark(const cTextExport &run, ErrorList &errors); // what it has written

    QHash<QString, Auswahl> m_auswahl; // by the kind of records
};
