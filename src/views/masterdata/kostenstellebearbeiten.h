// Edits a cost centre.
#pragma once

#include "business/masterdata/kostenstelle.h"
#include "content/recordeditor.h"

class wKostenstelleBearbeiten : public RecordEditor<cKostenstelle> {
public:
    explicit wKostenstelleBearbeiten(const EditorCall &call);

    bTextField EFGruppe, EFBeschreibung;
    bTextArea EFBemerkung;
};
