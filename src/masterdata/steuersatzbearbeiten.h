// Edits a tax rate.
#pragma once

#include "content/recordeditor.h"
#include "records/steuersatz.h"

class wSteuersatzBearbeiten : public RecordEditor<cSteuerSatz> {
public:
    explicit wSteuersatzBearbeiten(const EditorCall &call);

    bTextField EFName, EFBeschreibung;
    bPopupMenu PMTyp, PMBerechnung;
    cTextFieldNum EFProzent;

protected:
    void GetFields() override;
};
