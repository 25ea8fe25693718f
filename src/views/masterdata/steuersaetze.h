// The tax rates of a firm: their page and their editor.
#pragma once

#include "business/masterdata/steuersatz.h"
#include "content/listpage.h"
#include "content/recordeditor.h"

class wSteuersatzVerwaltung : public ListPage<cSteuerSatz> {
public:
    explicit wSteuersatzVerwaltung(const PageCall &call);
};

// Edits a tax rate.
class wSteuersatzBearbeiten : public RecordEditor<cSteuerSatz> {
public:
    explicit wSteuersatzBearbeiten(const EditorCall &call);

    bTextField EFName, EFBeschreibung;
    bPopupMenu PMTyp, PMBerechnung;
    cTextFieldNum EFProzent;

protected:
    void GetFields() override;
    bool confirmSave() override;

private:
    std::pair<int, bool> m_stored; // the percentage, and what it is of
};
