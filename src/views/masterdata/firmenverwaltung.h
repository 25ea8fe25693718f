// The firms of the database, and which of them are open. When no firm is, this window remains.
#pragma once

#include "business/firm/firma.h"
#include "content/listcommands.h"
#include "mainwindow/contentobserver.h"
#include "ui/buttons.h"
#include "ui/windowdokument.h"

class wFirmenverwaltung : public cWindowDokument, ContentObserver {
public:
    wFirmenverwaltung();

    void LoadFirmList();
    void UpdateContent(int) override { LoadFirmList(); }
    void NewFirm() { FirmaEdit(0, Right::Neu); }

    RecordRows<cFirma> firmen;
    bListbox LBFirmen{firmen};
    cPSCanvasButton CBAdd{cPSCanvasButton::Add}, CBDuplicate{cPSCanvasButton::Duplicate},
        CBDelete{cPSCanvasButton::Delete};
    bPushButton PBBearbeiten{u"Bearbeiten"_s}, PBOeffnen{u"Öffnen"_s};

private:
    void pageShown(wContentWindow &) override { LBFirmen.redraw(); }
    void windowClosed(wContentWindow &) override { LBFirmen.redraw(); }

    void setColumns();
    void addCommands();
    void FirmaOpen();
    void FirmaEdit(RowId id, Right right); // 0: a new firm, negative: a copy
    void FirmaDel();

    ListCommands commands{LBFirmen, Access::Firmen, 0};
};
