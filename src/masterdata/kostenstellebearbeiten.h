// Edits a cost centre.
#pragma once

#include "content/recordeditor.h"
#include "records/kostenstelle.h"

class wKostenstelleBearbeiten : public RecordEditor<cKostenstelle> {
public:
    explicit wKostenstelleBearbeiten(const EditorCall &call);

    bTextField EFGruppe, EFBeschreibung;
    bTextArea EFBemerkung;
};
