// The firms of the database, and which of them are open. When no firm is, this window remains.
#pragma once

#include "content/contentwindow.h"
#include "records/firma.h"
#include "ui/buttons.h"
#include "ui/listbox.h"

class wFirmenverwaltung : public cWindowDokument, ContentObserver {
public:
    wFirmenverwaltung();

    void LoadFirmList();
    void UpdateContent(int) override { LoadFirmList(); }

    // With the selected firm.
    void FirmaOpen();
    void FirmaEdit();
    void FirmaDup();
    void FirmaDel();
    void NewFirm();

    RecordRows<cFirma> firmen;
    bListbox LBFirmen{firmen};
    cPSCanvasButton CBAdd{cPSCanvasButton::Add}, CBDuplicate{cPSCanvasButton::Duplicate},
        CBDelete{cPSCanvasButton::Delete};
    bPushButton PBBearbeiten{u"Bearbeiten"_s}, PBOeffnen{u"Öffnen"_s};

private:
    void pageShown(wContentWindow &) override { LBFirmen.redraw(); }
    void windowClosed(wContentWindow &) override { LBFirmen.redraw(); }

    void setColumns();
    void enableButtons();
    void fillMenu(QMenu &menu);
    void edit(RowId id, Right right); // 0: a new firm, negative: a copy
};
