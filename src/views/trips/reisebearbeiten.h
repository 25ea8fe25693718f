// Edits a trip. Each pane is an EditorPane<cReise>, which reads and writes the window's own trip:
//
//     cEditReiseGrundlagen::cEditReiseGrundlagen(const RecordEditor<cReise> &editor) : EditorPane(editor) …
//
// It becomes a member here and gets a row in setPanes().
#pragma once

#include "views/trips/editreisedaten.h"

class wReiseBearbeiten : public PaneEditor<cReise> {
public:
    explicit wReiseBearbeiten(const EditorCall &call);

    cEditReiseDaten Daten{*this};
    using PaneEditor::panes;

protected:
    bool loadRecord(RowId id, ErrorList &errors) override;
    void saved(RowId id) override;
};
