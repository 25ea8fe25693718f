// Edits a firm.
#pragma once

#include "views/masterdata/firmpanebuchhaltung.h"
#include "views/masterdata/firmpanefahrtenbuch.h"
#include "views/masterdata/firmpanefirma.h"

class wFirmabearbeiten : public PaneEditor<cFirma> {
public:
    explicit wFirmabearbeiten(const EditorCall &call);

    cFirmPaneFirma Firma{*this};
    cFirmPaneFahrtenbuch Fahrtenbuch{*this};
    cFirmPaneBuchhaltung Buchhaltung{*this};
    using PaneEditor::panes;

protected:
    bool loadRecord(RowId id, ErrorList &errors) override;
    RowId saveRecord(ErrorList &errors) override;
    void saved(RowId id) override;

private:
    QString m_land; // as it was loaded
};

// For the table of kinds. A new firm is opened at once and may take over the master data that come with
// the program.
void editFirma(const EditorCall &call);
