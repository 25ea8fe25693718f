// The chart of accounts: new accounts, copies, moves and deletions, and the way from cell to cell.
#include "ui/window.h"
#include "views/masterdata/kontenspalten.h"
#include "views/masterdata/kontenverwaltung.h"

static Kontozeile &folderOf(Kontozeile &row)
{
    return row.eintrag ? static_cast<Kontozeile &>(*row.GetParent()) : row;
}

// Whoever may create accounts fills in the new ones.
bool wKontenVerwaltung::mayChange(const Kontoeintrag &entry, bool showMessage) const
{
    return AccessOK(kind().access, entry.konto.isNew() ? Right::Neu : Right::Aendern, showMessage);
}

int wKontenVerwaltung::rowOf(const Kontoeintrag &entry) const
{
    for (int row = 0; row < rows.size(); ++row)
        if (rows.at(row).eintrag == &entry)
            return row;
    return -1;
}

Kontozeile *wKontenVerwaltung::selectedRow() const
{
    const int row = TVBrowser.ListIndex();
    return row < 0 ? nullptr : const_cast<Kontozeile *>(&rows.at(row));
}

Kontozeile *wKontenVerwaltung::selectedAccount() const
{
    Kontozeile *row = selectedRow();
    return row && row->eintrag ? row : nullptr;
}

// Receipt and payment types belong into a group; the others came with the system.
bool wKontenVerwaltung::mayAdd() const
{
    const Kontozeile *row = selectedRow();
    return row && (Session::current().isSystemUser || (row->isOfReceipts() && row->GetEbene() > 1));
}

void wKontenVerwaltung::NewKonto()
{
    Kontozeile &folder = folderOf(*selectedRow());
    const QString what = folder.typ == cKonto::Belegart      ? u"Neue Belegart"_s
                         : folder.typ == cKonto::Zahlungsart ? u"Neue Zahlungsart"_s
                                                             : u"Neues Konto"_s;
    cKonto account(CreateQueryContext());
    account.typ = folder.typ;
    account.art = folder.gruppe;
    account.steuerSatz = u"-"_s;
    account.bezeichnung = what + QString::number(folder.count() + 1);
    if (folder.gruppe == cKonto::Allgemein)
        account.bezeichnung += u" allgemein"_s;
    else if (folder.gruppe != cKonto::Keine)
        account.bezeichnung += u' ' + folder.itemText;
    folder.isExpanded = true;
    showNew(account);
}

void wKontenVerwaltung::DuplicateKonto()
{
    const cKonto &original = selectedAccount()->eintrag->konto;
    cKonto copy(CreateQueryContext());
    copy.typ = original.typ;
    copy.art = original.art;
    copy.bezeichnung = original.bezeichnung;
    copy.nummer = original.nummer;
    copy.steuerSatz = original.steuerSatz;
    copy.bemerkung = original.bemerkung;
    copy.available = original.available;
    showNew(copy);
}

// Its name is the first thing that the user enters.
void wKontenVerwaltung::showNew(const cKonto &account)
{
    const Kontoeintrag &entry = m_plan.append(account);
    DoLoadList();
    editFrom(rowOf(entry), 1);
}

// They go when the accounts are saved.
void wKontenVerwaltung::DeleteRecords()
{
    for (const int row : TVBrowser.selectedRows()) {
        Kontoeintrag *entry = rows.at(row).eintrag;
        if (entry && !isLocked(entry->konto))
            entry->isDeleted = true;
    }
    DoLoadList();
}

void wKontenVerwaltung::switchAvailable()
{
    const bool isAvailable = selectedAccount()->eintrag->konto.available;
    for (const int row : TVBrowser.selectedRows())
        if (rows.isEditable(row, Kontospalte::Verfuegbar))
            rows.edit(row, Kontospalte::Verfuegbar, !isAvailable);
    TVBrowser.redraw();
    tellOfChanges();
}

// Moving

// The selected account gets the group of that folder; its type it keeps.
void wKontenVerwaltung::DragKonto(Kontozeile &folder)
{
    const Kontozeile *account = selectedAccount();
    if (!account || TVBrowser.SelCount() != 1 || account->typ != folder.typ)
        return;
    Kontoeintrag &entry = *account->eintrag;
    const bool fits =
        account->isOfReceipts() ? folder.gruppe != cKonto::Keine : Session::current().isSystemUser;
    if (!fits || folder.gruppe == entry.konto.art || !mayChange(entry, true))
        return;
    entry.konto.art = folder.gruppe;
    folder.isExpanded = true;
    DoLoadList();
}

void wKontenVerwaltung::dropBelow(int row)
{
    if (row >= 0)
        DragKonto(folderOf(rows.at(row)));
}

void wKontenVerwaltung::moveToNextFolder(int step)
{
    Kontozeile *account = selectedAccount();
    if (!account)
        return;
    const cTreeList &folder = folderOf(*account);
    const bool isInGroup = folder.GetEbene() > 1;
    const cTreeList &type = isInGroup ? *folder.GetParent() : folder;
    const int next = (isInGroup ? type.IndexOfChild(folder) : -1) + step;
    if (next >= 0 && next < type.count() && type.GetChildAt(next).isFolder)
        DragKonto(static_cast<Kontozeile &>(type.GetChildAt(next)));
}

// Keys

bool wKontenVerwaltung::keyDownInTree(const Key &key)
{
    if (!TVBrowser.hasFocus()) // a cell had no use for it
        return false;
    if (key.alt() && (key == Qt::Key_Up || key == Qt::Key_Down)) {
        moveToNextFolder(key == Qt::Key_Up ? -1 : 1);
        return true;
    }
    if (key.text == u"+" || key.text == u"-")
        return commands.run(key.text == u"+" ? cmd_add : cmd_delete);
    if (key != Qt::Key_Space || TVBrowser.SelCount() != 1 || selectedAccount())
        return false;
    if (AccessOK(kind().access, Right::Aendern))
        editFrom(TVBrowser.ListIndex(), 1);
    return true;
}

// Texts have no "\", and the arrows lead to the same column of another account.
bool wKontenVerwaltung::keyDownInCell(int row, int column, const Key &key)
{
    const auto *holder = dynamic_cast<const cWindow *>(window());
    const bool isBack = key == Qt::Key_Backtab;
    if (isBack || key == Qt::Key_Tab || (holder && holder->isTab(key)))
        editNextCell(row, column, isBack || key.shift() ? -1 : 1);
    else if (key == Qt::Key_Up || key == Qt::Key_Down) {
        const int step = key == Qt::Key_Up ? -1 : 1;
        if (row + step >= 0 && row + step < rows.size())
            editFrom(row + step, step, column);
    } else
        return key.text == u"\\";
    return true;
}

// From left to right; not in a column that is too narrow to read.
std::vector<int> wKontenVerwaltung::textCells(int row) const
{
    std::vector<int> cells;
    for (const int column : TVBrowser.columnSet().shown())
        if (rows.isEditable(row, column) && !rows.cell(row, column).check &&
            TVBrowser.columnSet().width(column) > 10)
            cells.push_back(column);
    return cells;
}

// Behind the last one of an account the next one follows. A closed folder right below it stays closed.
void wKontenVerwaltung::editNextCell(int row, int column, int step)
{
    TVBrowser.setFocus(); // ends the entry
    const std::vector<int> cells = textCells(row);
    const auto next = std::ranges::find(cells, column) - cells.begin() + step;
    if (next >= 0 && next < std::ssize(cells))
        return TVBrowser.EditCell(row, cells[next]);
    const bool passes = step > 0 && row + 1 < rows.size() && rows.fold(row + 1) == ListRows::Closed;
    editFrom(row + step + passes, step);
}

// The first cell in that direction, from this row on; with a column only in that one. Folders on the way
// open, unless he may not change what is in them.
void wKontenVerwaltung::editFrom(int row, int step, int column)
{
    TVBrowser.setFocus();
    const int before = rows.size();
    const bool opens = AccessOK(kind().access, Right::Aendern, false);
    std::vector<int> cells;
    for (; cells.empty() && row >= 0 && row < rows.size(); row += step) {
        const int closed = rows.size();
        if (opens && rows.fold(row) == ListRows::Closed) {
            rows.setOpen(row, true);
            if (step < 0)
                row += rows.size() - closed + 1; // its last row comes first
            continue;
        }
        cells = textCells(row);
        if (column >= 0)
            std::erase_if(cells, [column](int cell) { return cell != column; });
    }
    if (rows.size() != before)
        TVBrowser.reload();
    if (!cells.empty())
        TVBrowser.EditCell(row - step, step > 0 ? cells.front() : cells.back());
}
