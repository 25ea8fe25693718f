#include "mainwindow/filterverwaltung.h"

#include "content/runoverrows.h"
#include "ui/messages.h"

wFilterverwaltung::wFilterverwaltung(const iQueryContext &context, Content content, const cFilterSet *present,
                                     RowId loadedFrom)
    : cWindowModal(u"Filtersets für "_s + NameKlasse(content)),
      rows({{{.name = u"Bezeichnung"_s, .width = u"1*"_s},
             [](const cFilterSet &set) {
                 Cell cell(set.bezeichnung);
                 cell.toolTip = set.beschreibung;
                 return cell;
             }}}),
      m_context(context),
      m_content(content),
      m_present(present),
      m_loadedFrom(loadedFrom)
{
    LBBrowser.NewChange = [this] { UpdateUI(); };
    for (bPushButton *button : {&PBHinzu, &PBUpdate, &PBRename, &PBEntfernen, &PBClose})
        button->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed); // all as wide as the widest
    PBClose.setCancel(true);
    PBHinzu.NewAction = [this] { store(true); };
    PBUpdate.NewAction = [this] { store(false); };
    PBRename.NewAction = [this] { rename(); };
    PBEntfernen.NewAction = [this] { removeSelected(); };
    PBClose.NewAction = [this] { close(); };
    setLayout(row({fill(Item(column({row({u"Bezeichnung:"_s, fill(TFBezeichnung)}), fill(LBBrowser)}))),
                   column({PBHinzu, PBUpdate, PBRename, PBEntfernen, PBClose})}));
    setMinimumSize(500, 300);
    resize(570, 320);
    SetPropertys(u"wFilterverwaltung"_s);
    returnIsTab = false; // it stores the filter

    LoadList();
}

void wFilterverwaltung::LoadList()
{
    ErrorList errors;
    rows.assign(cFilterSet::GetSets(m_context, errors, int(m_content)));
    LBBrowser.reload();
    LBBrowser.SelectViaRowID(m_loadedFrom);
    UpdateUI();
    Session::current().showErrors(errors);
}

// The present filter is stored as a new set, or as the one that it came from. The other sets get new names.
void wFilterverwaltung::UpdateUI()
{
    const std::vector<RowId> chosen = LBBrowser.selectedIds();
    const bool one = chosen.size() == 1;
    const bool ownChosen = m_loadedFrom && std::ranges::count(chosen, m_loadedFrom);
    const bool stores = m_present && (!one || ownChosen);
    TFBezeichnung.setText(one      ? rows[LBBrowser.ListIndex()].bezeichnung
                          : stores ? m_present->bezeichnung
                                   : QString());
    TFBezeichnung.setEnabled(one || stores);
    PBHinzu.setEnabled(stores);
    PBUpdate.setEnabled(one && ownChosen);
    const bool renames = one && !stores;
    PBRename.setEnabled(renames);
    PBRename.setDefault(renames);
    PBHinzu.setDefault(!renames);
    PBEntfernen.setEnabled(!chosen.empty() && !ownChosen);
}

bool wFilterverwaltung::save(cFilterSet &set, const QString &failure)
{
    ErrorList errors;
    set.bezeichnung = TFBezeichnung.text();
    if (set.Save(errors))
        return true;
    fail(errors, failure);
    Session::current().showErrors(errors);
    return false;
}

void wFilterverwaltung::store(bool asNew)
{
    cFilterSet set = *m_present;
    ErrorList errors;
    if (!asNew && set.Load(m_loadedFrom, errors)) {
        set.beschreibung = m_present->beschreibung;
        set.propertyList = m_present->propertyList;
    }
    Session::current().showErrors(errors);
    if (errors.isEmpty() && save(set, asNew ? u"Das Filterset konnte nicht gesichert werden!"_s
                                            : u"Das Filterset konnte nicht aktualisiert werden!"_s)) {
        stored = set.GetRowID();
        close();
    }
}

void wFilterverwaltung::rename()
{
    cFilterSet &set = rows[LBBrowser.ListIndex()];
    const QString before = set.bezeichnung;
    if (!save(set, u"Das Filterset konnte nicht umbenannt werden!"_s))
        set.bezeichnung = before;
    LBBrowser.redraw();
}

void wFilterverwaltung::removeSelected()
{
    const std::vector<RowId> chosen = LBBrowser.selectedIds();
    const QString which =
        chosen.size() == 1 ? u"das ausgewählte Filterset"_s : u"die ausgewählten Filtersets"_s;
    if (Session::current().ask(DeleteConfirm(u"Möchten Sie "_s + which + u" endgültig löschen?"_s)) !=
        Answer::Ok)
        return;
    const RowsJob job{u"Filtersets löschen..."_s, u"Noch zu löschende Objekte: "_s,
                      u"Ein oder mehrere Filtersets konnten nicht gelöscht werden!"_s};
    runOverRecords<cFilterSet>(m_context, chosen, job,
                               [](cFilterSet &set, ErrorList &errors) { return set.Delete(errors); });
    LoadList();
}
