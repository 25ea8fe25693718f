#include "views/trips/reisebearbeiten.h"

wReiseBearbeiten::wReiseBearbeiten(const EditorCall &call) : PaneEditor(call, u"wReiseBearbeiten1"_s)
{
    CBOKundWeiter.setCaption(u"Nach OK im Dialog bleiben und neue Reise erfassen"_s);
    setPanes({{u"Reisedaten"_s, Daten}});
    setResizable();
}

bool wReiseBearbeiten::loadRecord(RowId id, ErrorList &errors)
{
    if (!PaneEditor::loadRecord(id, errors))
        return false;
    if (id > 0 && record().status == cReise::Exportiert)
        lock(u"Die Reise ist bereits als exportiert markiert und kann daher nicht mehr bearbeitet werden."_s);
    return true;
}

void wReiseBearbeiten::saved(RowId id)
{
    PaneEditor::saved(id);
    changed(context().GetFirmaID(), Content::Fahrten);
    changed(context().GetFirmaID(), Content::Belege);
}
