// The cost centres of a firm: their page and their editor.
#pragma once

#include "business/masterdata/kostenstelle.h"
#include "content/listpage.h"
#include "content/recordeditor.h"

class wKostenstellenVerwaltung : public ListPage<cKostenstelle> {
public:
    explicit wKostenstellenVerwaltung(const PageCall &call);
};

// Edits a cost centre.
class wKostenstelleBearbeiten : public RecordEditor<cKostenstelle> {
public:
    explicit wKostenstelleBearbeiten(const EditorCall &call);

    bTextField EFGruppe, EFBeschreibung;
    bTextArea EFBemerkung;
};
