// Edits a tax rate.
#pragma once

#include "business/masterdata/steuersatz.h"
#include "content/recordeditor.h"

// Binds the fields of a form to a tax rate; GetFields() settles its type before they are filled.
class wSteuersatzBearbeiten : public RecordEditor<cSteuerSatz> {
public:
    explicit wSteuersatzBearbeiten(const EditorCall &call);

    bTextField EFName, EFBeschreibung;
    bPopupMenu PMTyp, PMBerechnung;
    cTextFieldNum EFProzent;

protected:
    void GetFields() override;
};
