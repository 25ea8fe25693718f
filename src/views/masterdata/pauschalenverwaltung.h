// The flat rates of a firm: at the left their kinds, beside them those of the chosen kind, and below what the
// selected one was and is worth.
#pragma once

#include "content/listpage.h"
#include "views/masterdata/filterpauschale.h"
#include "views/masterdata/pauschalsatzliste.h"

class wPauschalenVerwaltung : public ListPage<cPauschale> {
public:
    explicit wPauschalenVerwaltung(const PageCall &call);

    void ContentInit() override;
    cFilterBase *GetFilter() override { return &filter; }

    cFilterPauschale filter;
    RecordRows<MenuRow> arten;
    bListbox LBPauschaleArt{arten};
    RecordRows<Pauschalsatzzeile> saetze{pauschalsatzSpalten(false)};
    bListbox LBDetail{saetze};

protected:
    std::vector<cPauschale> records(ErrorList &errors) override;
    Question deleteQuestion(int count) const override;
    void showDetails() override;
    void updateContent() override;
    void updateList(const std::vector<SavedRecord> &) override { load(); }
    void selectSaved(const SavedRecord &saved) override;
    void filterFor(RowId id, ErrorList &errors) override;
    void deleteRows(const std::vector<RowId> &ids) override;

private:
    bool mayRemove() const;
    bool mayAdd() const;
    void loadKinds();
    void kindChosen();
};
