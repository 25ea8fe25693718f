// The pieces of text that a firm keeps, and the editor of one. See content/textbausteine.h for where they are
// inserted.
#pragma once

#include "business/masterdata/textbaustein.h"
#include "content/listpage.h"
#include "content/recordeditor.h"

class wTextbausteinVerwaltung : public ListPage<cTextbaustein> {
public:
    explicit wTextbausteinVerwaltung(const PageCall &call);
};

// A new one begins with the parameter "Text".
class wTextbausteinBearbeiten : public RecordEditor<cTextbaustein> {
public:
    explicit wTextbausteinBearbeiten(const EditorCall &call);

    bTextField EFName;
    bTextArea EFText;

protected:
    bool loadRecord(RowId id, ErrorList &errors) override;
};
