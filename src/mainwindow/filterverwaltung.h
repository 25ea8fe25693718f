// The stored filters of a user for one page: storing the present one, and naming and removing the others.
#pragma once

#include "business/users/filterset.h"
#include "content/kinds.h"
#include "ui/controls.h"
#include "ui/listbox.h"
#include "ui/window.h"

class wFilterverwaltung : public cWindowModal {
public:
    // The present filter is a new set with a proposed name. It can also replace the set that it was loaded
    // from. Without it nothing is stored here.
    wFilterverwaltung(const iQueryContext &context, Content content, const cFilterSet *present = nullptr,
                      RowId loadedFrom = 0);
    RowId stored = 0; // as which set; 0: the user did not store it

    bTextField TFBezeichnung;
    RecordRows<cFilterSet> rows;
    bListbox LBBrowser{rows};
    bPushButton PBHinzu{u"Hinzufügen"_s}, PBUpdate{u"Aktualisieren"_s}, PBRename{u"Umbenennen"_s},
        PBEntfernen{u"Entfernen"_s}, PBClose{u"Schließen"_s};

private:
    void LoadList();
    void UpdateUI();
    bool save(cFilterSet &set, const QString &failure);
    void store(bool asNew);
    void rename();
    void removeSelected();

    const iQueryContext m_context;
    const Content m_content;
    const cFilterSet *const m_present;
    const RowId m_loadedFrom;
};
