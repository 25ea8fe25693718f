// Exports records of the firm into text files, in three steps: which ones and by which definition, the
// progress, and what has become of it.
#pragma once

#include "business/exchange/textexport.h"
#include "content/listpage.h"
#include "content/popupreisestatus.h"
#include "content/zeitraum.h"
#include "ui/panels.h"
#include "ui/progressinfo.h"
#include "ui/textarea.h"

class cTextExportEdit : public ListPage<cExport> {
public:
    explicit cTextExportEdit(const PageCall &call);
    void ContentInit() override;
    QString GetStatusText() const override;

    enum Schritt { Einstellungen, Daten, Protokoll };

    bLabel LABHeadText;
    bPagePanel PPNav;

    bPopupMenu PMBereich;
    bPagePanel PPSelect; // what can be chosen of that kind of records
    cZeitraum CCAuswahlZeitraumBU, CCAuswahlZeitraumFB, CCAuswahlZeitraumBE;
    cPopupReiseStatus PMStatus;
    bPopupMenu PMFahrzeug, PMPauschalArt, PMArt;
    bCheckBox CBFahrzeugHistorisch{u"Historische Fahrzeuge nicht exportieren"_s, true};

    cProgressInfo PROGINFExport;
    bTextArea EFStatus;
    bPushButton PBBackward{u"Zurück"_s}, PBForward{u"Exportieren"_s};

protected:
    Item framed(QWidget &list) override;
    void ChangeViewStatus() override;
    void showEvent(QShowEvent *event) override;
    Question deleteQuestion(int count) const override;

private:
    struct Auswahl {
        int page = 0; // of PPSelect
        std::function<Dictionary()> search = [] { return Dictionary(); };
    };

    void placeSelections();
    void fillSelections();
    void showArea();
    void showStep(Schritt step);
    void EnableToolButtons();
    void Forward();
    void Backward();
    bool acceptsKonten(const cTextExport &run, ErrorList &errors);
    void markTrips(const cTextExport &run, ErrorList &errors);

    QHash<QString, Auswahl> m_auswahl; // by the kind of records
    cBackgroundPanel BPHeader{Qt::BottomEdge}, BPFooter{Qt::TopEdge};
};
