#include "content/editablelist.h"

#include "ui/window.h"

static bool isNew(const Key &key)
{
    return key == Qt::Key_N && key.control();
}

EditableListBase::EditableListBase(ListRows &rows)
    : LBRows(rows),
      m_rows(rows),
      m_known(LBRows, rows,
              {.offers = [this](int, int column) { return column < offered && known && CVBAdd.isEnabled(); },
               .known = [this](int column) { return known(column); }})
{
    LBRows.setMultiple(false);
    LBRows.sortable = false;
    LBRows.NewKeyDown = [this](const Key &key) { return keyDownInList(key); };
    LBRows.NewCellKeyDown = [this](int, int column, const Key &key) { return keyDownInCell(column, key); };
    LBRows.NewCellAction = [this](int row, int column) {
        entered(row, column);
        LBRows.redraw();
        NewChange();
    };
    LBRows.NewChange = [this] { CVBDelete.setEnabled(LBRows.ListIndex() >= 0); };
    CVBAdd.NewAction = [this] { addRow(); };
    CVBDelete.setEnabled(false);
    CVBDelete.NewAction = [this] { removeRow(); };
    setLayout(flush(row({fill(LBRows), column({CVBAdd, CVBDelete, stretch()})})));
    setFocusProxy(&LBRows);
}

void EditableListBase::setEditable(bool editable)
{
    LBRows.setEnabled(editable);
    CVBAdd.setEnabled(editable);
    CVBDelete.setEnabled(editable && LBRows.ListIndex() >= 0);
}

void EditableListBase::showRows()
{
    LBRows.reload();
    LBRows.SelectNone();
}

void EditableListBase::addRow(int column)
{
    LBRows.setFocus(); // ends the entry
    appendRow();
    LBRows.reload();
    LBRows.EditCell(m_rows.size() - 1, column);
}

void EditableListBase::removeRow()
{
    const int row = LBRows.ListIndex();
    if (row < 0)
        return;
    takeRow(row);
    showRows();
    if (m_rows.size() > 0)
        LBRows.setListIndex(std::max(0, row - 1));
    NewChange();
}

// Return leads on from here, too, and not back into the first cell.
bool EditableListBase::keyDownInList(const Key &key)
{
    auto *holder = dynamic_cast<cWindow *>(window());
    if (holder && key.isReturn() && holder->HandleTabControl(key))
        return true;
    if (!LBRows.hasFocus()) // a cell had no use for it
        return false;
    if (key.text == u"+" || isNew(key)) {
        addRow();
        return true;
    }
    const bool removes = key == Qt::Key_Backspace || key == Qt::Key_Delete || key.text == u"-";
    if (LBRows.ListIndex() < 0 || (!removes && key != Qt::Key_Space))
        return false;
    removes ? removeRow() : LBRows.EditCell(LBRows.ListIndex(), 0);
    return true;
}

bool EditableListBase::keyDownInCell(int column, const Key &key)
{
    const bool isBelow = key == Qt::Key_Down && !key.modifiers && LBRows.currentRow() == m_rows.size() - 1;
    if (isBelow || isNew(key)) {
        addRow(isBelow ? column : 0);
        return true;
    }
    return key.text == u"\\";
}
