// The vehicles beside the logbook.
#include "content/editors.h"
#include "core/joinparts.h"
#include "views/journeys/fahrtenverwaltung.h"

// A vehicle marked historisch is greyed, and so is the placeholder of loadVehicles(), which
// isNew() recognises because it was never stored.
static Cell vehicleCell(const cFahrzeug &vehicle)
{
    Cell cell(joinParts({vehicle.typ, vehicle.kennzeichen}));
    cell.keepsEnd = true;
    if (vehicle.historisch || vehicle.isNew())
        cell.colour = QGuiApplication::palette().color(QPalette::PlaceholderText);
    return cell;
}

// Each firm has an entry of its own, so choosing in one doesn't overwrite the choice of another:
// firm 3 uses LBAuswahlFahrzeug_3.
static QString chosenKey(RowId firm)
{
    return u"LBAuswahlFahrzeug_"_s + QString::number(firm);
}

void wFahrtenVerwaltung::ContentInit()
{
    // The stored text is a list such as 4,7, written by vehiclesChosen(). Without skipping empty
    // parts, an empty text would give one part that toLongLong() turns into vehicle 0, and the
    // filter would no longer mean all.
    for (const QString &number : pList->GetString(chosenKey(GetFirmaID())).split(u',', Qt::SkipEmptyParts))
        filter.fahrzeuge << number.toLongLong();
    // The filter must have its vehicles before the page starts; loadVehicles() then finds their
    // rows.
    LongListPage::ContentInit();
    loadVehicles();
}

const cFahrzeug *wFahrtenVerwaltung::vehicle() const
{
    // Null when none or several are chosen, and for the placeholder. The pointer leads into
    // fahrzeuge and is void after the next assign() there.
    const int row = LBAuswahlFahrzeug.SelCount() == 1 ? LBAuswahlFahrzeug.ListIndex() : -1;
    return row < 0 || fahrzeuge[row].isNew() ? nullptr : &fahrzeuge[row];
}

void wFahrtenVerwaltung::loadVehicles()
{
    ErrorList errors;
    std::vector<cFahrzeug> found = cFahrzeug::GetList(
        CreateQueryContext(), errors, {{u"historischAusblenden"_s, !filter.historischAnzeigen()}});
    // At least one row must stand in the list, because selectVehicles() may fall back to row 0.
    if (found.empty())
        found.emplace_back(CreateQueryContext()).kennzeichen = u"Keine Fahrzeuge vorhanden"_s;
    // While the flag is set, vehiclesChosen() ignores changes of the selection, so filling the
    // list neither stores a choice nor loads journeys.
    m_loadsVehicles = true;
    fahrzeuge.assign(std::move(found));
    LBAuswahlFahrzeug.reload();
    m_loadsVehicles = false;
    selectVehicles();
    Session::current().showErrors(errors);
}

// Those of the filter, or the first one when they are gone. The only one is always chosen; of earlier
// versions only one vehicle's are shown.
void wFahrtenVerwaltung::selectVehicles()
{
    std::vector<int> chosen;
    for (int row = 0; row < fahrzeuge.size(); ++row)
        if (filter.fahrzeuge.contains(fahrzeuge[row].fahrzeug_id))
            chosen.push_back(row);
    LBAuswahlFahrzeug.requiresSelection = fahrzeuge.size() == 1 || filter.protokoll();
    // resize(1) works both ways: rows 2 and 5 are cut to row 2, and an empty list grows by one
    // zero, which is row 0. If the filter was empty and no selection is required, chosen stays
    // empty, which means all.
    if (LBAuswahlFahrzeug.requiresSelection || (chosen.empty() && !filter.fahrzeuge.isEmpty()))
        chosen.resize(1); // without any the first row
    m_loadsVehicles = true;
    LBAuswahlFahrzeug.setMultiple(!filter.protokoll());
    LBAuswahlFahrzeug.select(chosen);
    m_loadsVehicles = false;
    // The filter now names what is really selected, in row order. This isn't stored, so a fallback
    // doesn't overwrite the remembered choice.
    filter.fahrzeuge.clear();
    for (const int row : chosen)
        filter.fahrzeuge << fahrzeuge[row].fahrzeug_id;
}

void wFahrtenVerwaltung::vehiclesChosen()
{
    QList<RowId> chosen;
    QStringList numbers;
    for (const int row : LBAuswahlFahrzeug.selectedRows()) {
        chosen << fahrzeuge[row].fahrzeug_id;
        numbers << QString::number(chosen.last());
    }
    // The comparison heeds the order of the numbers. Equal lists mean that nothing changed, which
    // spares storing and loading.
    if (m_loadsVehicles || chosen == filter.fahrzeuge)
        return;
    filter.fahrzeuge = chosen;
    pList->SetString(chosenKey(GetFirmaID()), numbers.join(u','));
    load();
}

void wFahrtenVerwaltung::editVehicle(RowId id)
{
    const auto closed =
        openEditor(Content::Fahrzeuge, toEdit(Access::Fahrzeuge, id), CreateQueryContext(), id, this);
    if (closed->resultButton != cDialogParams::Ok)
        return;
    // The filter works with fahrzeug_id and not with the row ID, so the saved record is read again
    // to get it. closed->rowID also serves for a new vehicle, for which id was 0.
    ErrorList errors;
    if (const auto saved = byId<cFahrzeug>(CreateQueryContext(), errors, closed->rowID))
        filter.fahrzeuge = {saved->fahrzeug_id};
    updateContent();
    Session::current().showErrors(errors);
}

void wFahrtenVerwaltung::addVehicleCommands()
{
    const auto canEdit = [] { return hasEditor(Content::Fahrzeuge); };
    commands.add({.caption = u"Neues Fahrzeug..."_s,
                  .action = [this] { editVehicle(0); },
                  .group = 6,
                  .offered = canEdit});
    // The action dereferences vehicle(), so the command may be offered only while exactly one
    // stored vehicle is chosen.
    commands.add({.caption = u"Fahrzeug bearbeiten..."_s,
                  .action = [this] { editVehicle(vehicle()->GetRowID()); },
                  .group = 6,
                  .offered = [=, this] { return canEdit() && vehicle(); }});

    fahrzeuge.setColumns(describedColumns<cFahrzeug>(
        {{.name = u"Fahrzeug"_s, .width = u"1*"_s, .cell = vehicleCell, .maxWidth = u"100%"_s}}));
    LBAuswahlFahrzeug.reloadColumns();
    LBAuswahlFahrzeug.sortable = false;
    LBAuswahlFahrzeug.setFrameShape(QFrame::NoFrame);
    LBAuswahlFahrzeug.NewChange = [this] { vehiclesChosen(); };
    LBAuswahlFahrzeug.NewDoubleClick = [this](const Mouse &) {
        if (vehicle() && AccessOK(Access::Fahrzeuge, Right::Zugriff))
            showOn(Content::Fahrzeuge, vehicle()->GetRowID());
    };
    LBAuswahlFahrzeug.NewConstructContextualMenu = [=, this](QMenu &menu) {
        if (!canEdit())
            return;
        // The ID is fixed when the menu opens; 0 makes editVehicle() begin a new vehicle, in step
        // with the caption.
        const RowId id = vehicle() ? vehicle()->GetRowID() : 0;
        menu.addAction(id ? u"Fahrzeug bearbeiten..."_s : u"Neues Fahrzeug..."_s, this,
                       [this, id] { editVehicle(id); });
    };
}
