#include "views/settings/zugriffsrechte.h"

static constexpr std::pair<Right, const char16_t *> rightNames[] = {
    {Right::Zugriff, u"Zugriff"}, {Right::Drucken, u"Drucken"},  {Right::Neu, u"Neu"},
    {Right::Aendern, u"Ändern"},  {Right::Loeschen, u"Löschen"},
};

static Rights offered(const cBenutzerZugriff &entry, const AccessArea &area)
{
    return entry.firma_id == 0 ? area.global : area.ofFirm;
}

void RightsRows::assign(std::vector<cBenutzerZugriff *> chosen)
{
    entries = std::move(chosen);
    m_rows.clear();
    const char16_t *group = nullptr;
    for (const AccessArea &area : accessAreas()) {
        if (entries.empty() || offered(*entries[0], area).isEmpty())
            continue;
        if (group != area.group)
            m_rows.push_back({area.group, nullptr});
        group = area.group;
        m_rows.push_back({area.name, &area});
    }
}

std::vector<cListboxColumn> RightsRows::columns() const
{
    std::vector<cListboxColumn> columns{
        {.name = u"Bereich"_s, .width = u"1*"_s, .defaultColumn = true, .fixed = true, .sortDirection = 0}};
    for (const auto &[right, name] : rightNames) {
        columns.push_back({.name = QString::fromUtf16(name),
                           .width = 62,
                           .alignment = Align::Center,
                           .userResizable = false,
                           .defaultColumn = true,
                           .fixed = true,
                           .sortDirection = 0});
    }
    return columns;
}

Cell RightsRows::cell(int row, int column) const
{
    const auto &[text, area] = m_rows[row];
    if (column == 0) {
        Cell cell(QString::fromUtf16(text));
        cell.bold = !area;
        return cell;
    }
    const Right right = rightNames[column - 1].first;
    if (!area || !offered(*entries[0], *area).has(right))
        return {};
    const bool granted = entries[0]->has(area->area, right);
    return editable ? Cell::checkBox(granted) : Cell::tick(granted);
}

bool RightsRows::isEditable(int row, int column) const
{
    const AccessArea *area = m_rows[row].area;
    return editable && area && column > 0 && offered(*entries[0], *area).has(rightNames[column - 1].first);
}

// Who had all rights or none now has some.
static void restrict(cBenutzerZugriff &entry)
{
    if (entry.status == cBenutzerZugriff::Eingeschraenkt)
        return;
    entry.recht.clear();
    for (const AccessArea &area : accessAreas()) {
        if (entry.status == cBenutzerZugriff::VollerZugriff)
            entry.recht[area.area] = offered(entry, area);
    }
    entry.status = cBenutzerZugriff::Eingeschraenkt;
}

// Nobody can use the other rights of an area without the access to it.
void RightsRows::edit(int row, int column, const QVariant &value)
{
    const AccessArea &area = *m_rows[row].area;
    const Right right = rightNames[column - 1].first;
    const bool granted = value.toBool();
    for (cBenutzerZugriff *entry : entries) {
        if (!offered(*entry, area).has(right))
            continue;
        restrict(*entry);
        Rights &rights = entry->recht[area.area];
        rights.set(right, granted);
        if (granted && offered(*entry, area).has(Right::Zugriff))
            rights.set(Right::Zugriff, true);
        else if (!granted && right == Right::Zugriff)
            rights = {};
    }
}

cZugriffsrechte::cZugriffsrechte()
{
    const cMenuList states = mBenutzer::GetMenuListStatus();
    firmen.setColumns({
        {{.name = u"Firma"_s, .width = u"1*"_s, .defaultColumn = true, .fixed = true},
         [](const cBenutzerZugriff &entry) {
             Cell cell(entry.firma_id == 0 ? u"Übergreifend"_s : entry.firma);
             cell.italic = entry.firma_id == 0;
             return cell;
         }},
        {{.name = u"Zugriff"_s, .width = 160, .defaultColumn = true, .fixed = true},
         [states](const cBenutzerZugriff &entry) { return states.Name4Tag(QString::number(entry.status)); }},
    });
    LBFirmen.reloadColumns();
    LBFirmen.setAccessibleName(u"Firmen"_s);
    LBRechte.setAccessibleName(u"Zugriffsrechte"_s);
    LBFirmen.requiresSelection = true;
    LBFirmen.sortable = false;
    LBFirmen.setMinimumWidth(330);
    LBRechte.sortable = false;
    LBRechte.setMinimumSize(620, 380);
    LBRechte.setMultiple(false);
    PMStatus.SetList(states);
    setLayout(row({
        fill(LBFirmen),
        fill(Item(column({row({u"Zugriff:"_s, PMStatus, stretch()}), fill(LBRechte)})), 2),
    }));
    LBFirmen.NewChange = [this] { showChosen(); };
    PMStatus.NewChange = [this] { setStatus(); };
    LBRechte.NewCellAction = [this](int, int) {
        PMStatus.SelectItemViaRowTag(rechte.entries[0]->status);
        LBFirmen.redraw();
    };
}

void cZugriffsrechte::show(const std::vector<cBenutzerZugriff> &zugriff, bool editable)
{
    rechte.editable = editable;
    PMStatus.setEnabled(editable);
    firmen.assign(zugriff);
    LBFirmen.reload();
    LBFirmen.setListIndex(0);
}

std::vector<cBenutzerZugriff> cZugriffsrechte::zugriff() const
{
    const auto entries = firmen.records();
    return {entries.begin(), entries.end()};
}

void cZugriffsrechte::showChosen()
{
    std::vector<cBenutzerZugriff *> chosen;
    for (const int row : LBFirmen.selectedRows())
        chosen.push_back(&firmen[row]);
    rechte.assign(std::move(chosen));
    if (!rechte.entries.empty())
        PMStatus.SelectItemViaRowTag(rechte.entries[0]->status);
    LBRechte.reload();
}

void cZugriffsrechte::setStatus()
{
    if (rechte.entries.empty() || PMStatus.RowTagAsString().toInt() == rechte.entries[0]->status)
        return;
    for (cBenutzerZugriff *entry : rechte.entries)
        entry->status = cBenutzerZugriff::Status(PMStatus.RowTagAsString().toInt());
    LBFirmen.redraw();
    LBRechte.redraw();
}
